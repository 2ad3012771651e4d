import type { Node } from 'prosemirror-model'

import type { JsonObject } from '#/core/json'
import { record, text, type Field, type RecordOf } from '#/core/record'
import type { Form } from '#/features/account'

import { emptyText, schema } from './content'
import { awaitedPictures, withPictures } from './pictures'
import { uploadsSettled } from './uploads'

const textWithPictures: Field<Node> = {
  fromJson(json) {
    const doc = schema.nodeFromJSON(json)
    doc.check()
    return withPictures(doc)
  },
  toJson: (doc) => withPictures(doc).toJSON() as JsonObject,
  equals: (a, b) => a.eq(b),
}

/** What somebody has written of a post that is not published yet. */
export const UnsentPost = record('UnsentPost', {
  /** Known to the backend if publishing was cut off: so it is published once. */
  postId: text,
  title: text,
  text: textWithPictures,
})
export type UnsentPost = RecordOf<typeof UnsentPost>

export const nothingWritten: UnsentPost = { postId: '', title: '', text: emptyText }

/** The editor is left: pictures that are still on their way take their places in what is kept. */
export async function awaitPictures(doc: Node, { read, keep }: Pick<Form<UnsentPost>, 'read' | 'keep'>): Promise<void> {
  const ids = awaitedPictures(doc)
  if (ids.length === 0) return
  await uploadsSettled(ids)
  keep(await read())
}
