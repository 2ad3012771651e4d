import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { getLocalizedText } from '#/l10n'

/** A text that operators wrote: under the language's own code, else under the server's for it, else in English. */
export function helpText(map: JsonValue | undefined, language: string): string {
  if (!isJsonObject(map)) return ''
  const own = (map as JsonObject)[language]
  return typeof own === 'string' ? own : getLocalizedText(map, language)
}
