import { nullable, record, text, type Field, type RecordOf } from '#/core/record'
import type { CommentModel } from '#/models/comment'

const ParentComment = record('ParentComment', { commentId: text, userId: nullable(text), nickname: text })
type ParentComment = RecordOf<typeof ParentComment>

const fields = record('CommentValues', {
  /** The idempotency key. It changes with the text, so that a retry of the same text stores no second comment. */
  commentId: text,
  text: text,
  /** The comment that this one replies to. */
  target: nullable(ParentComment),
})
export type CommentValues = RecordOf<typeof fields>

/** The draft of a comment. Without a text it counts as empty, even if the user has chosen a comment to reply to. */
export const CommentValues: Field<CommentValues> = { ...fields, equals: (a, b) => a.text === b.text }

export const emptyComment: CommentValues = { commentId: '', text: '', target: null }

export const editComment = (before: CommentValues, changes: Partial<CommentValues>): CommentValues => ({
  ...before,
  ...changes,
  commentId: crypto.randomUUID(),
})

export const replyTo = ({ commentId, userId, user }: CommentModel): { readonly target: ParentComment } => ({
  target: { commentId, userId, nickname: user?.nickname ?? '' },
})
