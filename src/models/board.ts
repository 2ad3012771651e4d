import { isJsonObject, isSameJson, jsonTypeOf, type JsonObject } from '#/core/json'
import { bool, dateTime, int, json, list, nullable, record, text, type Field, type RecordOf } from '#/core/record'
import { ArtistModel } from '#/models/artist'

/** Older boards have a plain text, newer ones a text by language code. */
const description: Field<string | JsonObject> = {
  fromJson(value) {
    if (isJsonObject(value) || typeof value === 'string') return value
    throw new TypeError(`Unexpected type for description: ${jsonTypeOf(value)}`)
  },
  toJson: (value) => value,
  equals: isSameJson,
}

/** The languages in which boards have names. The keys are the app's locales. */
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
