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

/** An uploaded image becomes an `image` embed. One from before a restart is removed, because its file is lost. */
function updateImage(node: Node): Node | readonly Node[] {
  if (!isPending(node)) return node
  const upload = uploadsProvider.getState()[node.attrs.data as string]
  if (upload?.state === 'done') return schema.node('embed', { kind: 'image', data: upload.key })
  return upload ? node : []
}

/** Updates all images in the document to the state of their upload. */
export const insertUploadedImages = (doc: Node): Node =>
  doc.copy(Fragment.from(doc.children.map((line) => line.copy(Fragment.from(line.children.flatMap(updateImage))))))
