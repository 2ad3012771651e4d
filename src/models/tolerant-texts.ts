import { isJsonObject, type JsonObject } from '#/core/json'
import { json, type Field } from '#/core/record'

/** Senders write texts by language, as JSON text or plain; whatever came is shown rather than refused. */
export const tolerantTexts: Field<JsonObject> = {
  ...json,
  fromJson(value) {
    if (isJsonObject(value)) return value
    if (typeof value !== 'string') return { ko: '', en: '' }
    return decodeObject(value) ?? { ko: value, en: value }
  },
}

/** The object that a text holds as JSON, if it does. */
export function decodeObject(written: string): JsonObject | undefined {
  try {
    const decoded: unknown = JSON.parse(written)
    return isJsonObject(decoded) ? decoded : undefined
  } catch {
    return undefined
  }
}
