import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'

/** A piece of a rich text: letters of one look, or a thing that stands between them. */
type Operation =
  | { readonly text: string; readonly attributes: JsonObject }
  | { readonly kind: string; readonly data: JsonValue }

function readOperation(operation: unknown): Operation {
  if (!isJsonObject(operation)) throw new TypeError('An operation is no object')
  const { insert, attributes } = operation
  if (typeof insert === 'string') return { text: insert, attributes: isJsonObject(attributes) ? attributes : {} }
  const [embed, another] = isJsonObject(insert) ? Object.entries(insert) : []
  if (!embed || another) throw new TypeError('An operation inserts neither a text nor one thing')
  return { kind: embed[0], data: embed[1] }
}

/** Reads what an editor has stored; one broken piece makes the whole unreadable. */
export function parseDelta(content: unknown): readonly Operation[] {
  if (!Array.isArray(content)) throw new TypeError('A rich text is no list')
  return content.map(readOperation)
}

/** What can be read of it as letters, also where some of it is broken. */
export const deltaToText = (content: unknown): string =>
  Array.isArray(content)
    ? content
        .map((piece: unknown) => (isJsonObject(piece) && typeof piece.insert === 'string' ? piece.insert : ''))
        .join('')
    : ''
