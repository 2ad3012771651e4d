import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { queryClient } from '#/backend'
import { useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { TextField } from '#/ui/controls/TextField'
import { showSimpleDialog } from '#/ui/dialogs'
import { FailedView } from '#/ui/lists/FailedView'
import { WaitingRows } from '#/ui/lists/WaitingRows'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { LogInFirst } from '../../LogIn'
import { boardRequestProvider, requestBoard } from './board-request'

/** Asks for a board of an artist, or shows what the person has asked for already. */
export function BoardRequest({ artistId }: { artistId: number }) {
  const userId = useUserId()
  return userId ? <OwnRequest artistId={artistId} userId={userId} /> : <LogInFirst />
}

function OwnRequest({ artistId, userId }: { artistId: number; userId: string }) {
  const { data: pending, isFetching, refetch } = useQuery(boardRequestProvider(userId))
  if (pending === undefined) return isFetching ? <WaitingForm /> : <FailedView onRetry={() => void refetch()} />
  return <RequestForm key={pending?.boardId} artistId={artistId} userId={userId} pending={pending} />
}

const WaitingForm = () => (
  <WaitingRows count={3} className="grid gap-24 px-16 pt-56">
    <div className="grid gap-8">
      <ShimmerLoading className="h-18 w-120 rounded-4" />
      <ShimmerLoading className="h-48 rounded-12" />
    </div>
  </WaitingRows>
)

interface RequestFormProps {
  readonly artistId: number
  readonly userId: string
  readonly pending: BoardModel | null
}

function RequestForm({ artistId, userId, pending }: RequestFormProps) {
  const t = useTexts()
  const [name, setName] = useState(pending ? getLocaleTextFromJson(pending.name) : '')
  const [description, setDescription] = useState(typeof pending?.description === 'string' ? pending.description : '')
  const [message, setMessage] = useState(pending?.requestMessage ?? '')
  const { mutate, isPending } = useMutation({
    mutationFn: requestBoard,
    onSuccess: (isNew) => void showSimpleDialog({ content: isNew ? t.boardRequestDone : t.boardExists }),
    onError(error) {
      logger.error('The board was not asked for', error)
      void showSimpleDialog({ type: 'error', content: t.errorOccurred })
    },
    // Also after a failure: only the answer may have been lost.
    onSettled: () => queryClient.refetchQueries(boardRequestProvider(userId)),
  })

  const isOfLength = description.length >= 5 && description.length <= 20
  const problems = {
    name: name ? undefined : t.enterBoardName,
    description: description ? (isOfLength ? undefined : t.boardDescriptionLength) : t.enterBoardDescription,
    message: message ? (message.length < 10 ? t.boardRequestMessageAtLeast10 : undefined) : t.enterBoardRequestMessage,
  }
  const canSend = !pending && !Object.values(problems).some(Boolean)

  return (
    // What has been sent can be read with the keyboard alone, although no field takes the focus.
    <div tabIndex={pending ? 0 : undefined} className="h-full overflow-y-auto -outline-offset-2">
      <p className="flex min-h-32 items-center justify-center bg-primary/8 px-16 py-4 text-center text-12 font-medium text-accessible-primary">
        {t.oneBoardPerId}
      </p>
      <div className="px-16 pt-24 pb-safe-24">
        <fieldset disabled={pending !== null || isPending} className="grid gap-24">
          <TextField
            label={t.boardName}
            hint={t.enterBoardName}
            value={name}
            onChange={setName}
            problem={problems.name}
          />
          <TextField
            label={t.boardDescription}
            hint={t.enterBoardDescription}
            value={description}
            onChange={setDescription}
            problem={problems.description}
            rows={3}
          />
          <TextField
            label={t.boardRequestMessage}
            hint={t.enterBoardRequestMessage}
            value={message}
            onChange={setMessage}
            problem={problems.message}
            rows={3}
          />
        </fieldset>
        <QuorviActionButton
          label={pending ? t.boardRequestInReview : t.boardRequest}
          isLoading={isPending}
          onPressed={canSend ? () => mutate({ artistId, name, description, message }) : undefined}
          className="mt-24 w-full"
        />
      </div>
    </div>
  )
}
