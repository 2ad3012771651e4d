import { isJsonObject, isSameJson, jsonTypeOf, type JsonObject } from '#/core/json'
import { bool, dateTime, int, json, list, nullable, record, text, type Field, type RecordOf } from '#/core/record'
import { ArtistModel } from '#/models/artist'

/** Old boards have a plain text, new ones a text in each language. */
const description: Field<string | JsonObject> = {
  fromJson(value) {
    if (isJsonObject(value) || typeof value === 'string') return value
    throw new TypeError(`Unexpected type for description: ${jsonTypeOf(value)}`)
  },
  toJson: (value) => value,
  equals: isSameJson,
}

/** In these a board has a name; the key is the application's locale. */
export const BOARD_LANGUAGES = ['ko', 'en', 'ja', 'zh_CN']

export const BoardModel = record('BoardModel', {
  boardId: text,
  artistId: int,
  name: json,
  description,
  isOfficial: nullable(bool),
  createdAt: nullable(dateTime),
  updatedAt: nullable(dateTime),
  artist: nullable(ArtistModel),
  requestMessage: nullable(text),
  status: nullable(text),
  creatorId: nullable(text),
  features: nullable(list(text)),
})
export type BoardModel = RecordOf<typeof BoardModel>
