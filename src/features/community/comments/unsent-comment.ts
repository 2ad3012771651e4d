import { nullable, record, text, type RecordOf } from '#/core/record'
import type { CommentModel } from '#/models/comment'

const AnsweredComment = record('AnsweredComment', { commentId: text, nickname: text })
type AnsweredComment = RecordOf<typeof AnsweredComment>

/** A comment while it is written. */
export const UnsentComment = record('UnsentComment', {
  /** Another one after each change, so that words that may have arrived are stored only once. */
  commentId: text,
  text: text,
  /** What it answers, unless it stands for itself. */
  target: nullable(AnsweredComment),
})
export type UnsentComment = RecordOf<typeof UnsentComment>

export const nothingWritten: UnsentComment = { commentId: '', text: '', target: null }

export const changeWords = (before: UnsentComment, words: Partial<UnsentComment>): UnsentComment => ({
  ...before,
  ...words,
  commentId: crypto.randomUUID(),
})

export const answerTo = ({ commentId, user }: CommentModel): { readonly target: AnsweredComment } => ({
  target: { commentId, nickname: user?.nickname ?? '' },
})
