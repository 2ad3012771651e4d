import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

import { BackendError, queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { text } from '#/core/record'
import { guardWithdrawnUser, showRequireLoginDialog, type FormDraft } from '#/features/account'
import { texts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { myPostsPage, pushCommunityPage, useLeavePage } from '#/navigation'
import { storedList } from '#/platform/preferences/stored-list'
import { showSimpleDialog } from '#/ui/dialogs'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { boardsProvider } from '../boards/boards'
import { communityStateInfoProvider } from '../community-state'
import { emptyPost, type PostValues } from './post-values'
import { savePost, type NewPost } from './save-post'

/** The ids of the last posts whose saving was confirmed. Another tab may still show their drafts. */
const savedPosts = storedList('saved_posts', text)
const MAX_SAVED_POSTS = 20

/** The board of the draft, or else the one that the user has opened, if it belongs to this artist. */
export function selectedBoard(boards: readonly BoardModel[], draft: PostValues): BoardModel | undefined {
  const { currentBoard } = communityStateInfoProvider.getState()
  const find = (id?: string | null) => boards.find(({ boardId }) => boardId === id)
  return find(draft.boardId) ?? find(currentBoard?.boardId) ?? boards[0]
}

async function offerOwnPosts(): Promise<void> {
  const t = texts()
  const isWanted = await showSimpleDialog({ title: t.draftSaved, content: t.goToDrafts(t.myPosts), cancel: true })
  if (isWanted) pushCommunityPage(myPostsPage())
}

type EditedPost = Pick<NewPost, 'postId' | 'title' | 'content' | 'plainText' | 'files' | 'isAnonymous'>

interface Saving {
  readonly artistId: number
  readonly form: FormDraft<PostValues>
  /** Resolves to the post once its images are uploaded, or to null if one of them was not. */
  readonly finish: () => Promise<EditedPost | null>
  /** Gives the draft another id and returns it: the next save creates another post. */
  readonly renewId: () => string
}

/** Saves the post of the editor and shows the result. */
export function useSavePost({ artistId, form, finish, renewId }: Saving) {
  const leave = useLeavePage()
  const [progress, setProgress] = useState<Readonly<Record<number, number>>>({})

  async function save(isDraft: boolean): Promise<void> {
    const t = texts()
    const userId = currentUserId()
    if (userId === null) return void showRequireLoginDialog()
    if (await guardWithdrawnUser()) return
    // No list shows a post without a board.
    const board = selectedBoard(await queryClient.ensureQueryData(boardsProvider(artistId)), form.values)
    if (!board) return void showSimpleDialog({ content: t.noBoardToPostOn })
    const post = await finish()
    if (!post) return void showSimpleDialog({ content: t.pictureNotUploaded })
    // Otherwise the draft of a post that another tab has saved would replace that post.
    const postId = (await savedPosts.read()).includes(post.postId) ? renewId() : post.postId
    const isAccepted = await savePost({
      ...post,
      postId,
      userId,
      boardId: board.boardId,
      isTemporary: isDraft,
      onProgress: (file, sent) => setProgress((all) => ({ ...all, [file]: sent })),
    })
    if (!isAccepted) return void showSimpleDialog({ title: t.inappropriateContent })
    // The draft first: after a restart in between, it would go out again as another post.
    if (isDraft) renewId()
    else form.keep(emptyPost, [])
    await savedPosts.change((ids) => [...ids, postId].slice(-MAX_SAVED_POSTS))
    if (isDraft) return void offerOwnPosts()
    SnackbarUtil.showInfoSnackbar(t.postSaved)
    leave()
  }

  const { mutate, isPending } = useMutation({
    mutationFn: (isDraft: boolean) => form.send(() => save(isDraft)),
    onError(error) {
      logger.error('Saving a post failed', error)
      // An earlier attempt had succeeded, and the post was deleted since. Its id is taken as long as it has comments.
      if (error instanceof BackendError && error.code === '23503') renewId()
      SnackbarUtil.showErrorSnackbar(`${texts().savePostFailed}: ${errorMessageOf(error)}`)
    },
    onSettled: () => setProgress({}),
  })
  return { save: mutate, isSaving: isPending, progress }
}
