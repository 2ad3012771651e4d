import { bool, dateTime, int, json, list, nullable, record, text, type Field, type RecordOf } from '#/core/record'
import { PostModel } from '#/models/post'
import { UserProfilesModel } from '#/models/user-profiles'

/** Older likes name a person by a number. */
const personId: Field<number | string> = {
  fromJson: (value) => (typeof value === 'string' ? value : int.fromJson(value)),
  toJson: (value) => value,
  equals: Object.is,
}

export const UserCommentLikeModel = record('UserCommentLikeModel', {
  id: int,
  userId: personId,
  createdAt: dateTime,
})
export type UserCommentLikeModel = RecordOf<typeof UserCommentLikeModel>

/** A reply is a comment too, so it is looked up only when one is read. */
const reply: Field<CommentModel> = {
  fromJson: (value) => CommentModel.fromJson(value),
  toJson: (comment) => CommentModel.toJson(comment),
  equals: (a, b) => CommentModel.equals(a, b),
}

const fields = {
  commentId: text,
  userId: nullable(text),
  children: nullable(list(reply)),
  myLike: nullable(UserCommentLikeModel),
  user: nullable(UserProfilesModel, { key: 'user_profiles' }),
  likes: int,
  replies: int,
  /** By language: the one it was written in and its translations. */
  content: nullable(json),
  isLikedByMe: nullable(bool),
  isReportedByMe: nullable(bool),
  isBlindedByAdmin: nullable(bool),
  isRepliedByMe: nullable(bool),
  post: nullable(PostModel),
  locale: nullable(text),
  parentCommentId: nullable(text),
  createdAt: dateTime,
  updatedAt: dateTime,
  deletedAt: nullable(dateTime),
}
export type CommentModel = { readonly [Name in keyof typeof fields]: RecordOf<(typeof fields)[Name]> }
export const CommentModel: Field<CommentModel> = record('CommentModel', fields)
