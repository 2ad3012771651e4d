import { useMutation } from '@tanstack/react-query'
import { useRef, useState, type FormEvent, type Ref } from 'react'

import { queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser, showRequireLoginDialog, useUserInfo } from '#/features/account'
import { languageOf, useLocale, useTexts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { appSettingProvider } from '#/settings'
import { LineInput } from '#/ui/controls/LineInput'
import { showSimpleDialog } from '#/ui/dialogs'
import { SendFillIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

import { checkContentModeration } from '../moderation'
import { postComment, type NewComment } from './comment-actions'

const LONGEST = 100

interface CommentInputProps {
  readonly post: PostModel
  /** The comment that is answered. */
  readonly parentId: string | null
  readonly onPosted: () => void
  readonly ref: Ref<HTMLInputElement>
}

/** Where a comment is written. The text stays until it is stored. */
export function CommentInput({ post, parentId, onPosted, ref }: CommentInputProps) {
  const t = useTexts()
  const locale = languageOf(useLocale())
  const [typed, setTyped] = useState('')
  /** What was sent and is not known to be stored. */
  const last = useRef<NewComment>(undefined)
  const text = typed.trim()
  const isValid = text !== '' && typed.length <= LONGEST

  async function send(): Promise<'posted' | 'refused' | 'stopped'> {
    const userId = currentUserId()
    // The session may have ended while they were writing.
    if (userId === null) {
      void showRequireLoginDialog()
      return 'stopped'
    }
    const isSame = last.current?.text === text && last.current.parentId === parentId
    const commentId = isSame ? last.current!.commentId : crypto.randomUUID()
    const comment = (last.current = { commentId, postId: post.postId, userId, parentId, locale, text })
    const [hasWithdrawn, isAllowed] = await Promise.all([guardWithdrawnUser(), checkContentModeration(typed)])
    if (hasWithdrawn) return 'stopped'
    if (!isAllowed) return 'refused'
    await postComment(comment)
    // The same words once more are another comment.
    last.current = undefined
    return 'posted'
  }

  const { mutate, isPending } = useMutation({
    mutationFn: send,
    onSuccess(result) {
      if (result === 'refused') void showSimpleDialog({ title: t.inappropriateContent })
      if (result !== 'posted') return
      setTyped('')
      onPosted()
      SnackbarUtil.showInfoSnackbar(t.commentPosted)
    },
    onError(error) {
      logger.error('The comment was not stored', error)
      SnackbarUtil.showErrorSnackbar(t.postCommentFailed)
      // Where it stood may be gone.
      void queryClient.invalidateQueries({ queryKey: ['postProvider', post.postId] })
    },
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    if (isValid && !isPending) mutate()
  }

  return (
    <form onSubmit={submit} className="shrink-0 border-t border-grey-200 bg-white px-16 pt-6 pb-safe-6">
      <ShownName post={post} />
      <div className="flex min-h-48 items-center rounded-30 inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-accessible-primary">
        <LineInput
          ref={ref}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          readOnly={isPending}
          maxLength={2 * LONGEST}
          enterKeyHint="send"
          autoComplete="off"
          aria-label={t.leaveComment}
          placeholder={t.leaveComment}
          className="min-h-48 grow py-8 pl-20 text-16"
        />
        <span
          className={`shrink-0 pl-12 typo-caption12R tabular-nums ${typed.length > LONGEST ? 'text-error-text' : 'text-grey-600'}`}
        >{`${typed.length}/${LONGEST}`}</span>
        <button
          type="submit"
          aria-label={t.writeComment}
          aria-disabled={!isValid}
          aria-busy={isPending}
          className={`press grid size-48 shrink-0 place-items-center ${isValid ? 'text-primary' : 'text-grey-400'}`}
        >
          {isPending ? <SmallPulseLoadingIndicator /> : <SendFillIcon className="size-24" />}
        </button>
      </div>
    </form>
  )
}

/** Posts may be anonymous, comments never are: whoever writes without a name is told before they give it away. */
function ShownName({ post }: { post: PostModel }) {
  const t = useTexts()
  const { data: profile } = useUserInfo()
  const hidesName = appSettingProvider((setting) => setting.postAnonymousMode)
  const hasHiddenName = post.isAnonymous === true && post.userId === profile?.id
  if (!profile?.nickname || !(hidesName || hasHiddenName)) return null
  return <p className="px-20 pb-6 text-12 wrap-anywhere text-grey-700">{t.commentsShowName(profile.nickname)}</p>
}
