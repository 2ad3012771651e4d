import { Fragment, type Node } from 'prosemirror-model'

import { schema } from './content'
import { uploadsProvider } from './uploads'

const isPending = ({ attrs }: Node) => attrs.kind === 'local-image'

/** The upload ids of the `local-image` embeds. */
export const pendingImageIds = (doc: Node): readonly string[] =>
  doc.children
    .flatMap(({ children }) => children)
    .filter(isPending)
    .map(({ attrs }) => attrs.data as string)

/** Replaces an image that is uploaded. Removes one from before a restart, because its file is lost. */
function updateImage(node: Node): Node | readonly Node[] {
  if (!isPending(node)) return node
  const upload = uploadsProvider.getState()[node.attrs.data as string]
  if (upload?.state === 'done') return schema.node('embed', { kind: 'image', data: upload.key })
  return upload ? node : []
}

/** Replaces the `local-image` embeds whose upload is done. */
export const insertUploadedImages = (doc: Node): Node =>
  doc.copy(Fragment.from(doc.children.map((line) => line.copy(Fragment.from(line.children.flatMap(updateImage))))))
