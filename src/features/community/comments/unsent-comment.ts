import { nullable, record, text, type Field, type RecordOf } from '#/core/record'
import type { CommentModel } from '#/models/comment'

const AnsweredComment = record('AnsweredComment', { commentId: text, userId: nullable(text), nickname: text })
type AnsweredComment = RecordOf<typeof AnsweredComment>

const fields = record('UnsentComment', {
  /** Another one after each change, so that words that may have arrived are stored only once. */
  commentId: text,
  text: text,
  /** What it answers, unless it stands for itself. */
  target: nullable(AnsweredComment),
})
export type UnsentComment = RecordOf<typeof fields>

/** A comment while it is written. Whoever has only chosen what to answer has written nothing. */
export const UnsentComment: Field<UnsentComment> = { ...fields, equals: (a, b) => a.text === b.text }

export const nothingWritten: UnsentComment = { commentId: '', text: '', target: null }

export const changeWords = (before: UnsentComment, words: Partial<UnsentComment>): UnsentComment => ({
  ...before,
  ...words,
  commentId: crypto.randomUUID(),
})

export const answerTo = ({ commentId, userId, user }: CommentModel): { readonly target: AnsweredComment } => ({
  target: { commentId, userId, nickname: user?.nickname ?? '' },
})
