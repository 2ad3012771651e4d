import { nullable, record, text, type Field, type RecordOf } from '#/core/record'
import type { CommentModel } from '#/models/comment'

const AnsweredComment = record('AnsweredComment', { commentId: text, userId: nullable(text), nickname: text })
type AnsweredComment = RecordOf<typeof AnsweredComment>

const fields = record('CommentValues', {
  /** Another one after each change, so that words that may have arrived are stored only once. */
  commentId: text,
  text: text,
  /** What it answers, unless it stands for itself. */
  target: nullable(AnsweredComment),
})
export type CommentValues = RecordOf<typeof fields>

/** A comment while it is written. Whoever has only chosen what to answer has written nothing. */
export const CommentValues: Field<CommentValues> = { ...fields, equals: (a, b) => a.text === b.text }

export const emptyComment: CommentValues = { commentId: '', text: '', target: null }

export const editComment = (before: CommentValues, words: Partial<CommentValues>): CommentValues => ({
  ...before,
  ...words,
  commentId: crypto.randomUUID(),
})

export const replyTo = ({ commentId, userId, user }: CommentModel): { readonly target: AnsweredComment } => ({
  target: { commentId, userId, nickname: user?.nickname ?? '' },
})
