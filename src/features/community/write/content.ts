import { Schema, type Mark, type Node } from 'prosemirror-model'

import type { JsonObject, JsonValue } from '#/core/json'

/** What stands between the letters of a post. `local-image` is a picture that is still on its way up. */
export type EmbedKind = 'image' | 'local-image' | 'link' | 'youtube'

const kinds: readonly string[] = ['image', 'link', 'youtube'] satisfies readonly EmbedKind[]

/** A post as it is stored: lines of text in three styles, with embeds between the letters. Pasted pages become that too. */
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

const isSameLook = (a: JsonValue | undefined, b: JsonObject | undefined) => JSON.stringify(a) === JSON.stringify(b)

/** The document as it is stored; letters of one look stay together across lines. */
export function toOperations(doc: Node): readonly JsonObject[] {
  const operations: JsonObject[] = []
  const add = (insert: string | JsonObject, marks: readonly Mark[] = []) => {
    const attributes = marks.length > 0 ? Object.fromEntries(marks.map(({ type }) => [type.name, true])) : undefined
    const last = operations.at(-1)
    const goesOn =
      typeof insert === 'string' && typeof last?.insert === 'string' && isSameLook(last.attributes, attributes)
    if (goesOn) operations.splice(-1, 1, { ...last, insert: `${last.insert as string}${insert}` })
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

/** The letters alone; an embed counts as one. */
export const toPlainText = (doc: Node): string => `${doc.textBetween(0, doc.content.size, '\n', '\ufffc')}\n`

/** As the backend counts them: a line's end is one, an embed a hundred. */
export function countLetters(doc: Node): number {
  let letters = doc.childCount
  doc.descendants(({ isText, text, isInline }) => {
    if (isText) letters += Array.from(text!).length
    else if (isInline) letters += 100
  })
  return letters
}
