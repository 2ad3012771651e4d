import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

import { BackendError, queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser, showRequireLoginDialog, type FormDraft } from '#/features/account'
import { texts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { myPostsPage, pushCommunityPage, useLeavePage } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { boardsProvider } from '../boards/boards'
import { communityStateInfoProvider } from '../community-state'
import type { PostValues } from './post-values'
import { savePost, type NewPost } from './save-post'

/** On which board a post will stand: the one that the person has chosen, if it is of this artist. */
export function selectedBoard(boards: readonly BoardModel[]): BoardModel | undefined {
  const { currentBoard } = communityStateInfoProvider.getState()
  return boards.find(({ boardId }) => boardId === currentBoard?.boardId) ?? boards[0]
}

async function offerOwnPosts(): Promise<void> {
  const t = texts()
  const isWanted = await showSimpleDialog({ title: t.draftSaved, content: t.goToDrafts(t.myPosts), cancel: true })
  if (isWanted) pushCommunityPage(myPostsPage())
}

type Words = Pick<NewPost, 'postId' | 'title' | 'content' | 'plainText' | 'files' | 'isAnonymous'>

interface Saving {
  readonly artistId: number
  readonly form: FormDraft<PostValues>
  /** The post as it is once its pictures are up; `null` when one of them is not. */
  readonly finish: () => Promise<Words | null>
  /** What is saved next is a post of its own. */
  readonly startAnew: () => void
}

/** Saves the post of the editor and tells the person what became of it. */
export function useSavePost({ artistId, form, finish, startAnew }: Saving) {
  const leave = useLeavePage()
  const [progress, setProgress] = useState<Readonly<Record<number, number>>>({})

  async function save(isDraft: boolean): Promise<true | void> {
    const t = texts()
    const userId = currentUserId()
    if (userId === null) return void showRequireLoginDialog()
    if (await guardWithdrawnUser()) return
    // Nobody would ever see a post without a board.
    const board = selectedBoard(await queryClient.ensureQueryData(boardsProvider(artistId)))
    if (!board) return void showSimpleDialog({ content: t.noBoardToPostOn })
    const words = await finish()
    if (!words) return void showSimpleDialog({ content: t.pictureNotUploaded })
    const isAccepted = await savePost({
      ...words,
      userId,
      boardId: board.boardId,
      isTemporary: isDraft,
      onProgress: (file, sent) => setProgress((all) => ({ ...all, [file]: sent })),
    })
    if (!isAccepted) return void showSimpleDialog({ title: t.inappropriateContent })
    if (isDraft) {
      startAnew()
      return void offerOwnPosts()
    }
    SnackbarUtil.showInfoSnackbar(t.postSaved)
    leave()
    return true
  }

  const { mutate, isPending } = useMutation({
    mutationFn: (isDraft: boolean) => form.send(() => save(isDraft)),
    onError(error) {
      logger.error('The post was not saved', error)
      // An earlier try had got through and is deleted by now, but what others have said under it stays.
      if (error instanceof BackendError && error.code === '23503') startAnew()
      SnackbarUtil.showErrorSnackbar(`${texts().savePostFailed}: ${errorMessageOf(error)}`)
    },
    onSettled: () => setProgress({}),
  })
  return { save: mutate, isSaving: isPending, progress }
}
