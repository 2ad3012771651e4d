import { asJsonObject, type JsonObject } from '#/core/json'
import { json, type Field } from '#/core/record'

/** Never throws. Accepts texts by language code, the same as a JSON string, and a plain text. */
export const tolerantTexts: Field<JsonObject> = {
  ...json,
  fromJson(value) {
    const plain = typeof value === 'string' ? value : ''
    return asJsonObject(value) ?? { ko: plain, en: plain }
  },
}
