import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'

/** Inserts a text with one set of styles, or an embed such as an image. */
type Operation =
  | { readonly text: string; readonly attributes: JsonObject }
  | { readonly kind: string; readonly data: JsonValue }

function parseOperation(operation: unknown): Operation {
  if (!isJsonObject(operation)) throw new TypeError('An operation is not an object')
  const { insert, attributes } = operation
  if (typeof insert === 'string') return { text: insert, attributes: isJsonObject(attributes) ? attributes : {} }
  const [embed, another] = isJsonObject(insert) ? Object.entries(insert) : []
  if (!embed || another) throw new TypeError('An operation inserts neither a text nor a single embed')
  return { kind: embed[0], data: embed[1] }
}

/** Parses the Delta format, in which the post editor stores texts. Throws if any operation is invalid. */
export function parseDelta(content: unknown): readonly Operation[] {
  if (!Array.isArray(content)) throw new TypeError('A Delta is not a list')
  return content.map(parseOperation)
}

/** Returns the plain text without embeds and invalid operations. */
export const deltaToText = (content: unknown): string =>
  Array.isArray(content)
    ? content
        .map((piece: unknown) => (isJsonObject(piece) && typeof piece.insert === 'string' ? piece.insert : ''))
        .join('')
    : ''
