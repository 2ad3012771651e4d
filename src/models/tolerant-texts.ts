import { asJsonObject, type JsonObject } from '#/core/json'
import { json, type Field } from '#/core/record'

/** Senders write texts by language, as JSON text or plain; whatever came is shown rather than refused. */
export const tolerantTexts: Field<JsonObject> = {
  ...json,
  fromJson(value) {
    const plain = typeof value === 'string' ? value : ''
    return asJsonObject(value) ?? { ko: plain, en: plain }
  },
}
