export type JsonValue = null | boolean | number | string | readonly JsonValue[] | JsonObject
export interface JsonObject {
  readonly [key: string]: JsonValue
}

export const isJsonObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Returns an object, parsing it first if it is JSON text. */
export function asJsonObject(value: unknown): JsonObject | undefined {
  let content = value
  try {
    if (typeof value === 'string') content = JSON.parse(value)
  } catch {
    return undefined
  }
  return isJsonObject(content) ? content : undefined
}

export const nonEmptyString = (value: unknown): string | undefined =>
  typeof value === 'string' && value ? value : undefined

/** Deep equality. The order of an object's keys does not matter. */
export function isSameJson(a: JsonValue, b: JsonValue): boolean {
  if (a === b) return true
  if (Array.isArray(a)) {
    return Array.isArray(b) && a.length === b.length && a.every((item, index) => isSameJson(item, b[index]))
  }
  if (!isJsonObject(a) || !isJsonObject(b)) return false
  const keys = Object.keys(a)
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => Object.hasOwn(b, key) && isSameJson(a[key] ?? null, b[key] ?? null))
  )
}

/** Names the type for error messages, which must not contain the value: it may be private. */
export function jsonTypeOf(value: unknown): string {
  if (value === null || value === undefined) return 'null'
  if (Array.isArray(value)) return 'list'
  return typeof value === 'string' ? 'text' : typeof value
}
