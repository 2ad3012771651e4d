import { bool, dateTime, int, json, list, nullable, record, text, type Field, type RecordOf } from '#/core/record'
import { PostModel } from '#/models/post'
import { UserProfilesModel } from '#/models/user-profiles'

/** Older likes have a number as the user id. */
const likeUserId: Field<number | string> = {
  fromJson: (value) => (typeof value === 'string' ? value : int.fromJson(value)),
  toJson: (value) => value,
  equals: Object.is,
}

export const UserCommentLikeModel = record('UserCommentLikeModel', {
  id: int,
  userId: likeUserId,
  createdAt: dateTime,
})
export type UserCommentLikeModel = RecordOf<typeof UserCommentLikeModel>

/** Replies are comments too. The functions defer the access to `CommentModel`, which is defined below. */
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
  /** The original text and its translations, by language code. */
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
