/*
 * Keeps the text of a new comment or reply as a draft for each post, checks it and sends it.
 * Typing, choosing a reply target and clearing it go through `edit`, which builds new draft
 * values. On submit `store` runs its checks and calls `postComment`, and only a true result clears
 * the draft and informs the parent. The parent can also start a reply from outside through the
 * ref.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useImperativeHandle, useRef, type FormEvent, type Ref } from 'react'

import { isRejected } from '#/backend'
import { fetchFreshOr } from '#/backend/query-cache'
import { currentUserId, useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser, showRequireLoginDialog, useFormDraft } from '#/features/account'
import { languageOf, useLocale, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import type { PostModel } from '#/models/post'
import { LineInput } from '#/ui/controls/LineInput'
import { showSimpleDialog } from '#/ui/dialogs'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { SendFillIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { blockedUsersProvider } from '../blocked-users'
import { checkContentModeration } from '../moderation'
import { postProvider } from '../post/post'
import { postComment } from './comment-actions'
import { replyTo, editComment, emptyComment, CommentValues } from './comment-values'
import { ReplyTarget } from './ReplyTarget'
import { ShownName } from './ShownName'

/**
 * The field accepts twice as many characters, so a pasted text that is too long can be seen and
 * shortened. With 120 characters the counter shows 120/100 in the error colour, and submitting
 * does nothing.
 */
const MAX_LENGTH = 100

export interface CommentInputHandle {
  /** Makes the text a reply to the comment, and focuses the field. */
  readonly startReply: (comment: CommentModel) => void
}

interface CommentInputProps {
  readonly post: PostModel
  /** The comment that the user wants to reply to. */
  readonly target: CommentModel | null
  readonly onPosted: (isReply: boolean) => void
  readonly ref: Ref<CommentInputHandle>
}

/** The field for a new comment. The text stays in it until the comment is stored. */
export function CommentInput({ post, target: firstTarget, onPosted, ref }: CommentInputProps) {
  const t = useTexts()
  const locale = languageOf(useLocale())
  const field = useRef<HTMLInputElement>(null)
  // A target given on opening is applied on top of the loaded draft. Without one, the draft keeps
  // its own target.
  const begin = (loaded: CommentValues) => (firstTarget ? editComment(loaded, replyTo(firstTarget)) : loaded)
  const name = `comment/${post.postId}`
  const { values, change, send, isReady } = useFormDraft(name, CommentValues, emptyComment, begin)
  // The id is part of the draft. As long as it stays the same, a retry sends the same id, and
  // `postComment` does not store the comment twice.
  const { commentId, text: typed } = values
  const { data: blocked } = useQuery(blockedUsersProvider(useUserId()))
  // The user may have blocked the author since. The comment is hidden then, and a reply to it would be hidden too.
  const target = blocked?.some((userId) => userId === values.target?.userId) ? null : values.target
  const text = typed.trim()
  // The length is that of the untrimmed text, as in the counter, so spaces at the ends count. A
  // text of spaces alone is not valid.
  const isValid = text !== '' && typed.length <= MAX_LENGTH

  // Resolves to true only after the comment is stored. If a check stops it, it resolves to
  // undefined, which is not an error, so `onSuccess` has to tell the two apart.
  async function store(): Promise<true | void> {
    const userId = currentUserId()
    // The session may have ended while the user was typing.
    if (userId === null) return void showRequireLoginDialog()
    // Both checks run at the same time to save a wait. The withdrawal is looked at first, so such
    // a user does not get the dialog about the content as well.
    const [hasWithdrawn, isAllowed] = await Promise.all([guardWithdrawnUser(), checkContentModeration(typed)])
    if (hasWithdrawn) return
    if (!isAllowed) return void showSimpleDialog({ title: t.inappropriateContent })
    // Uses the filtered `target` and not `values.target`: if the author has been blocked, the text
    // is posted as a top-level comment.
    const parentId = target?.commentId ?? null
    await postComment({ commentId, postId: post.postId, userId, parentId, locale, text })
    return true
  }

  const { mutate, isPending } = useMutation({
    mutationFn: () => send(store),
    onSuccess(hasArrived) {
      if (!hasArrived) return
      // Calls `change` directly, because `edit` does nothing while the mutation is pending.
      change(emptyComment)
      field.current?.blur()
      // `target` is a constant of the render, so it still tells if this was a reply although the
      // draft has just been emptied.
      onPosted(target !== null)
      SnackbarUtil.showInfoSnackbar(t.commentPosted)
    },
    async onError(error) {
      logger.error('Posting a comment failed', error)
      // Only a rejection is a reason to load the post again. For other errors the known post is
      // enough to choose the message.
      const currentPost = isRejected(error) ? await fetchFreshOr(postProvider(post.postId), post) : post
      // The post may have been hidden since.
      if (!currentPost) SnackbarUtil.showErrorSnackbar(t.postNotFound)
      else SnackbarUtil.showErrorSnackbar(currentPost.deletedAt ? t.postDeletedByAuthor : t.postCommentFailed)
    },
  })

  const isBusy = isPending || !isReady
  // Ignores changes while a comment is being sent or the draft is not ready, so the draft cannot
  // differ from what is being sent.
  const edit = (changed: Partial<CommentValues>) => isBusy || change(editComment(values, changed))

  // Has no dependency list, so the handle is renewed on each render and `edit` works with the
  // current draft values.
  useImperativeHandle(ref, () => ({
    startReply(comment) {
      edit(replyTo(comment))
      field.current?.focus()
    },
  }))

  function submit(event: FormEvent) {
    event.preventDefault()
    // This check is needed although the button looks disabled: `aria-disabled` does not block a
    // click, and the Enter key submits the form too.
    if (isValid && !isBusy) mutate()
  }

  return (
    <>
      {target && <ReplyTarget nickname={target.nickname} onCleared={() => edit({ target: null })} />}
      <form onSubmit={submit} className="shrink-0 border-t border-grey-200 bg-white px-16 pt-6 pb-safe-6">
        <ShownName post={post} />
        <div className="flex min-h-48 items-center rounded-30 inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-accessible-primary">
          <LineInput
            ref={field}
            value={typed}
            onChange={({ target }) => edit({ text: target.value })}
            readOnly={isBusy}
            maxLength={2 * MAX_LENGTH}
            enterKeyHint="send"
            autoComplete="off"
            aria-label={t.leaveComment}
            placeholder={t.leaveComment}
            className="min-h-48 grow py-8 pl-20 text-16"
          />
          <span
            className={`shrink-0 pl-12 typo-caption12R tabular-nums ${typed.length > MAX_LENGTH ? 'text-error-text' : 'text-grey-600'}`}
          >{`${typed.length}/${MAX_LENGTH}`}</span>
          <button
            type="submit"
            aria-label={t.writeComment}
            aria-disabled={!isValid}
            aria-busy={isBusy}
            className={`press grid size-48 shrink-0 place-items-center ${isValid ? 'text-primary' : 'text-grey-400'}`}
          >
            {isBusy ? <SmallPulseLoadingIndicator /> : <SendFillIcon className="size-24" />}
          </button>
        </div>
      </form>
    </>
  )
}
