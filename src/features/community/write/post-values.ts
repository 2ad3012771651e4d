import type { Node } from 'prosemirror-model'

import type { JsonObject } from '#/core/json'
import { nullable, record, text, type Field, type RecordOf } from '#/core/record'
import type { FormDraft } from '#/features/account'

import { emptyText, schema } from './content'
import { pendingImageIds, insertUploadedImages } from './pictures'
import { uploadsSettled } from './uploads'

const documentField: Field<Node> = {
  fromJson(json) {
    const doc = schema.nodeFromJSON(json)
    doc.check()
    return insertUploadedImages(doc)
  },
  toJson: (doc) => insertUploadedImages(doc).toJSON() as JsonObject,
  equals: (a, b) => a.eq(b),
}

/** What the user has typed in the editor. */
export const PostValues = record('PostValues', {
  /** The idempotency key: if publishing was interrupted, a retry does not publish the post twice. */
  postId: text,
  title: text,
  text: documentField,
  /** The board that the editor showed when the user typed. Drafts of older versions have none. */
  boardId: nullable(text),
})
export type PostValues = RecordOf<typeof PostValues>

export const emptyPost: PostValues = { postId: '', title: '', text: emptyText, boardId: null }

/** For when the user leaves the editor: waits for the running uploads and adds their images to the stored draft. */
export async function saveUploadedImages(
  doc: Node,
  { read, keep }: Pick<FormDraft<PostValues>, 'read' | 'keep'>,
): Promise<void> {
  const ids = pendingImageIds(doc)
  if (ids.length === 0) return
  await uploadsSettled(ids)
  keep(await read())
}
