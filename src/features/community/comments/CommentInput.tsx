import { useMutation } from '@tanstack/react-query'
import { useImperativeHandle, useRef, useState, type FormEvent, type Ref } from 'react'

import { queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser, showRequireLoginDialog, type UnsentWords } from '#/features/account'
import { languageOf, useLocale, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import type { PostModel } from '#/models/post'
import { LineInput } from '#/ui/controls/LineInput'
import { showSimpleDialog } from '#/ui/dialogs'
import { SendFillIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

import { checkContentModeration } from '../moderation'
import { postComment } from './comment-actions'
import { ReplyTarget } from './ReplyTarget'
import { ShownName } from './ShownName'
import { answerTo, changeWords, nothingWritten, type UnsentComment } from './unsent-comment'

const LONGEST = 100

export interface CommentInputHandle {
  /** What is written from now on answers the comment. */
  readonly answer: (comment: CommentModel) => void
}

interface CommentInputProps {
  readonly post: PostModel
  /** What the person wants to answer. */
  readonly target: CommentModel | null
  readonly unsent: UnsentWords<UnsentComment>
  readonly onPosted: (isReply: boolean) => void
  readonly ref: Ref<CommentInputHandle>
}

/** Where a comment is written. The text stays until it is stored. */
export function CommentInput({ post, target: firstTarget, unsent, onPosted, ref }: CommentInputProps) {
  const t = useTexts()
  const locale = languageOf(useLocale())
  const field = useRef<HTMLInputElement>(null)
  const [words, setWords] = useState(() => {
    const before = unsent.before ?? nothingWritten
    return firstTarget ? changeWords(before, answerTo(firstTarget)) : before
  })
  const { commentId, text: typed, target } = words
  const text = typed.trim()
  const isValid = text !== '' && typed.length <= LONGEST

  async function send(): Promise<'posted' | 'refused' | 'stopped'> {
    const userId = currentUserId()
    // The session may have ended while they were writing.
    if (userId === null) {
      void showRequireLoginDialog()
      return 'stopped'
    }
    const [hasWithdrawn, isAllowed] = await Promise.all([guardWithdrawnUser(), checkContentModeration(typed)])
    if (hasWithdrawn) return 'stopped'
    if (!isAllowed) return 'refused'
    const parentId = target?.commentId ?? null
    await postComment({ commentId, postId: post.postId, userId, parentId, locale, text })
    unsent.keep(null)
    return 'posted'
  }

  const { mutate, isPending } = useMutation({
    mutationFn: () => unsent.send(send),
    onSuccess(result) {
      if (result === 'refused') void showSimpleDialog({ title: t.inappropriateContent })
      if (result !== 'posted') return
      setWords(nothingWritten)
      field.current?.blur()
      onPosted(target !== null)
      SnackbarUtil.showInfoSnackbar(t.commentPosted)
    },
    onError(error) {
      logger.error('The comment was not stored', error)
      SnackbarUtil.showErrorSnackbar(t.postCommentFailed)
      // Where it stood may be gone.
      void queryClient.invalidateQueries({ queryKey: ['postProvider', post.postId] })
    },
  })

  function change(changed: Partial<UnsentComment>) {
    if (isPending) return
    const next = changeWords(words, changed)
    setWords(next)
    unsent.keep(next.text ? next : null)
  }

  useImperativeHandle(ref, () => ({
    answer(comment) {
      change(answerTo(comment))
      field.current?.focus()
    },
  }))

  function submit(event: FormEvent) {
    event.preventDefault()
    if (isValid && !isPending) mutate()
  }

  return (
    <>
      {target && <ReplyTarget nickname={target.nickname} onCleared={() => change({ target: null })} />}
      <form onSubmit={submit} className="shrink-0 border-t border-grey-200 bg-white px-16 pt-6 pb-safe-6">
        <ShownName post={post} />
        <div className="flex min-h-48 items-center rounded-30 inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-accessible-primary">
          <LineInput
            ref={field}
            value={typed}
            onChange={({ target }) => change({ text: target.value })}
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
    </>
  )
}
