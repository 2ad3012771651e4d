/*
 * Lets a signed-in user request a board for an artist, or shows the request that is already
 * pending. Control passes from the login check to loading the pending request and then to the
 * form. The form takes its values from that request if there is one, otherwise from a draft, and
 * sends them with `requestBoard`. After each attempt the pending request is fetched again, which
 * can switch the form to its read-only state.
 */
import { useMutation, useQuery } from '@tanstack/react-query'

import { isUniqueViolation, queryClient } from '#/backend'
import { useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { useFormDraft } from '#/features/account'
import { LoginRequired } from '#/features/account/LogIn'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { TextField } from '#/ui/controls/TextField'
import { showSimpleDialog } from '#/ui/dialogs'
import { FailedView } from '#/ui/lists/FailedView'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { boardRequestProvider, BoardRequestValues, emptyRequest, requestBoard } from './board-request'

/** The form that requests a board of an artist. If the user's last request is still in review, the form shows that. */
export function BoardRequest({ artistId }: { artistId: number }) {
  const userId = useUserId()
  return userId ? <OwnRequest artistId={artistId} userId={userId} /> : <LoginRequired />
}

function OwnRequest({ artistId, userId }: { artistId: number; userId: string }) {
  const { data: pending, isFetching, refetch } = useQuery(boardRequestProvider(userId))
  // `undefined` means that nothing has been loaded, while `null` is a loaded answer: no request is
  // pending. A retry sets `isFetching`, so the skeleton replaces the failure view.
  if (pending === undefined && !isFetching) return <FailedView onRetry={() => void refetch()} />
  if (pending === undefined) return <FormSkeleton />
  return <RequestForm artistId={artistId} userId={userId} pending={pending} />
}

const FormSkeleton = () => (
  <RowsSkeleton count={3} className="grid gap-24 px-16 pt-56">
    <div className="grid gap-8">
      <ShimmerLoading className="h-18 w-120 rounded-4" />
      <ShimmerLoading className="h-48 rounded-12" />
    </div>
  </RowsSkeleton>
)

interface RequestFormProps {
  readonly artistId: number
  readonly userId: string
  readonly pending: BoardModel | null
}

/**
 * `requestBoard` stores the same name under each board language, and this turns it back into one
 * text for the field. A description that is not a string is shown as empty.
 */
const valuesOf = ({ name, description, requestMessage }: BoardModel): BoardRequestValues => ({
  name: getLocaleTextFromJson(name),
  description: typeof description === 'string' ? description : '',
  message: requestMessage ?? '',
})

function RequestForm({ artistId, userId, pending }: RequestFormProps) {
  const t = useTexts()
  const form = useFormDraft(`board/${artistId}`, BoardRequestValues, emptyRequest)
  // A pending request takes precedence over the draft, which is not changed by this.
  const values = pending ? valuesOf(pending) : form.values
  const { name, description, message } = values
  // A taken name makes `requestBoard` resolve to false, so it ends up in `onSuccess` and not in
  // `onError`.
  const { mutate, isPending } = useMutation({
    mutationFn: () => form.send(() => requestBoard(artistId, values)),
    onSuccess: (isNew) => void showSimpleDialog({ content: isNew ? t.boardRequestDone : t.boardExists }),
    onError(error) {
      logger.error('Requesting a board failed', error)
      void showSimpleDialog({ type: 'error', content: isUniqueViolation(error) ? t.oneBoardPerId : t.errorOccurred })
    },
    // The mutation stays pending until this promise settles, so the fields remain disabled during
    // the refetch and the user cannot send twice in between.
    async onSettled(isNew) {
      // Also after an error: the request may be stored, and only its response lost.
      await queryClient.refetchQueries(boardRequestProvider(userId))
      // Comes after the refetch, so that the pending request can take over the fields before the
      // draft is emptied. In the other order they would go blank for a moment. After a failure or
      // a taken name the draft stays, and the user can correct it.
      if (isNew) form.change(emptyRequest)
    },
  })

  // Both limits are inclusive: 5 and 20 characters pass, 4 and 21 do not.
  const isOfLength = description.length >= 5 && description.length <= 20
  // An empty field asks for input, and a filled one can only break a length rule. A message of 9
  // characters is too short, one of 10 has no problem.
  const problems = {
    name: name ? undefined : t.enterBoardName,
    description: description ? (isOfLength ? undefined : t.boardDescriptionLength) : t.enterBoardDescription,
    message: message ? (message.length < 10 ? t.boardRequestMessageAtLeast10 : undefined) : t.enterBoardRequestMessage,
  }
  const canSend = !pending && !Object.values(problems).some(Boolean)
  // The number is the `rows` of the text field. `as const` keeps the field names as literal types,
  // so that they can index `values` and `problems`.
  const fields = [
    ['name', t.boardName, t.enterBoardName, 1],
    ['description', t.boardDescription, t.enterBoardDescription, 3],
    ['message', t.boardRequestMessage, t.enterBoardRequestMessage, 3],
  ] as const

  return (
    // Disabled fields take no focus. With `tabIndex` keyboard users can still scroll a request that is in review.
    <div tabIndex={pending ? 0 : undefined} className="h-full overflow-y-auto -outline-offset-2">
      <p className="flex min-h-32 items-center justify-center bg-primary/8 px-16 py-4 text-center text-12 font-medium text-accessible-primary">
        {t.oneBoardPerId}
      </p>
      <div className="px-16 pt-24 pb-safe-24">
        <fieldset disabled={pending !== null || isPending || !form.isReady} className="grid gap-24">
          {fields.map(([field, label, hint, rows]) => (
            <TextField
              key={field}
              label={label}
              hint={hint}
              rows={rows}
              value={values[field]}
              onChange={(value) => form.change({ ...values, [field]: value })}
              problem={problems[field]}
            />
          ))}
        </fieldset>
        <QuorviActionButton
          label={pending ? t.boardRequestInReview : t.boardRequest}
          isLoading={isPending}
          onPressed={canSend ? () => mutate() : undefined}
          className="mt-24 w-full"
        />
      </div>
    </div>
  )
}
