import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { getLocalizedText } from '#/l10n'

/** Returns an operator's text by the app's language code, else by the server's code for it, else in English. */
export function helpText(map: JsonValue | undefined, language: string): string {
  if (!isJsonObject(map)) return ''
  const own = (map as JsonObject)[language]
  return typeof own === 'string' ? own : getLocalizedText(map, language)
}
