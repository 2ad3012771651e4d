import type { Node } from 'prosemirror-model'

import type { JsonObject } from '#/core/json'
import { record, text, type Field, type RecordOf } from '#/core/record'
import type { FormDraft } from '#/features/account'

import { emptyText, schema } from './content'
import { pendingImageIds, insertUploadedImages } from './pictures'
import { uploadsSettled } from './uploads'

const textWithPictures: Field<Node> = {
  fromJson(json) {
    const doc = schema.nodeFromJSON(json)
    doc.check()
    return insertUploadedImages(doc)
  },
  toJson: (doc) => insertUploadedImages(doc).toJSON() as JsonObject,
  equals: (a, b) => a.eq(b),
}

/** What somebody has written of a post that is not published yet. */
export const PostValues = record('PostValues', {
  /** Known to the backend if publishing was cut off: so it is published once. */
  postId: text,
  title: text,
  text: textWithPictures,
})
export type PostValues = RecordOf<typeof PostValues>

export const emptyPost: PostValues = { postId: '', title: '', text: emptyText }

/** The editor is left: pictures that are still on their way take their places in what is kept. */
export async function saveUploadedImages(
  doc: Node,
  { read, keep }: Pick<FormDraft<PostValues>, 'read' | 'keep'>,
): Promise<void> {
  const ids = pendingImageIds(doc)
  if (ids.length === 0) return
  await uploadsSettled(ids)
  keep(await read())
}
