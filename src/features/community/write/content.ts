import { Schema, type Mark, type Node } from 'prosemirror-model'

import type { JsonObject, JsonValue } from '#/core/json'

/** Embeds are part of the text, like characters. `local-image` is an image that is still being uploaded. */
export type EmbedKind = 'image' | 'local-image' | 'link' | 'youtube'

const kinds: readonly string[] = ['image', 'link', 'youtube'] satisfies readonly EmbedKind[]

/** The document of the editor: paragraphs of text in three styles, with inline embeds. Pasted HTML becomes that too. */
export const schema = new Schema({
  nodes: {
    doc: { content: 'paragraph+' },
    paragraph: {
      content: 'inline*',
      toDOM: () => ['p', 0],
      parseDOM: [{ tag: 'p,div,li,td,h1,h2,h3,h4,h5,h6' }],
    },
    text: { group: 'inline' },
    embed: {
      group: 'inline',
      inline: true,
      atom: true,
      attrs: { kind: {}, data: {} },
      toDOM: ({ attrs }) => ['span', { 'data-kind': attrs.kind as string, 'data-data': attrs.data as string }],
      parseDOM: [
        {
          tag: 'span[data-kind]',
          getAttrs: ({ dataset: { kind = '', data = '' } }) => kinds.includes(kind) && { kind, data },
        },
      ],
    },
  },
  marks: {
    bold: { toDOM: () => ['b', 0], parseDOM: [{ tag: 'strong,b:not([style*=normal])' }] },
    italic: { toDOM: () => ['i', 0], parseDOM: [{ tag: 'i,em' }] },
    underline: { toDOM: () => ['u', 0], parseDOM: [{ tag: 'u' }] },
  },
})

export const emptyText = schema.node('doc', null, schema.node('paragraph'))

const isSameStyle = (a: JsonValue | undefined, b: JsonObject | undefined) => JSON.stringify(a) === JSON.stringify(b)

/** Converts the document to the format that is stored. It merges text of the same style across lines. */
export function toOperations(doc: Node): readonly JsonObject[] {
  const operations: JsonObject[] = []
  const add = (insert: string | JsonObject, marks: readonly Mark[] = []) => {
    const attributes = marks.length > 0 ? Object.fromEntries(marks.map(({ type }) => [type.name, true])) : undefined
    const last = operations.at(-1)
    const continuesLast =
      typeof insert === 'string' && typeof last?.insert === 'string' && isSameStyle(last.attributes, attributes)
    if (continuesLast) operations.splice(-1, 1, { ...last, insert: `${last.insert as string}${insert}` })
    else operations.push({ insert, ...(attributes && { attributes }) })
  }
  doc.forEach((paragraph) => {
    paragraph.forEach((node) => {
      if (node.isText) add(node.text ?? '', node.marks)
      else add({ [node.attrs.kind as string]: node.attrs.data as string })
    })
    add('\n')
  })
  return operations
}

/** The text without its styles. A placeholder character replaces each embed. */
export const toPlainText = (doc: Node): string => `${doc.textBetween(0, doc.content.size, '\n', '\ufffc')}\n`

/** Counts like the backend: a line break is one character, an embed a hundred. */
export function countCharacters(doc: Node): number {
  let count = doc.childCount
  doc.descendants(({ isText, text, isInline }) => {
    if (isText) count += Array.from(text!).length
    else if (isInline) count += 100
  })
  return count
}
