/*
 * Parses a post with its author's profile and its board, and writes it back. The content is a list
 * of operations that pass through unchanged in both directions.
 */
import { isSameJson, type JsonValue } from '#/core/json'
import { bool, dateTime, int, list, nullable, record, text, type Field, type RecordOf } from '#/core/record'
import { BoardModel } from '#/models/board'
import { UserProfilesModel } from '#/models/user-profiles'

/** An operation of the Delta format, which only `ui/rich-text` interprets. */
const deltaOperation: Field<JsonValue> = {
  // The cast checks nothing at run time, so code that reads an operation must check its shape
  // itself.
  fromJson: (value) => value as JsonValue,
  toJson: (value) => value,
  equals: isSameJson,
}

/**
 * The board arrives under `boards`, the name of the table that the query embeds. With another key,
 * `board` would be null.
 */
export const PostModel = record('PostModel', {
  postId: text,
  userId: nullable(text),
  userProfiles: nullable(UserProfilesModel),
  boardId: nullable(text),
  title: nullable(text),
  content: nullable(list(deltaOperation)),
  viewCount: nullable(int),
  replyCount: nullable(int),
  isHidden: nullable(bool),
  board: nullable(BoardModel, { key: 'boards' }),
  isAnonymous: nullable(bool),
  isScraped: nullable(bool),
  createdAt: nullable(dateTime),
  updatedAt: nullable(dateTime),
  deletedAt: nullable(dateTime),
})
export type PostModel = RecordOf<typeof PostModel>
