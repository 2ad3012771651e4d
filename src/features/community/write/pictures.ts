import { Fragment, type Node } from 'prosemirror-model'

import { schema } from './content'
import { uploadsProvider } from './uploads'

const isAwaited = ({ attrs }: Node) => attrs.kind === 'local-image'

/** Under which names the pictures of a text are known that are not in their places yet. */
export const pendingImageIds = (doc: Node): readonly string[] =>
  doc.children
    .flatMap(({ children }) => children)
    .filter(isAwaited)
    .map(({ attrs }) => attrs.data as string)

/** What has become of an embed: a picture that is up takes its place, one of an earlier start is not known any more. */
function settled(node: Node): Node | readonly Node[] {
  if (!isAwaited(node)) return node
  const upload = uploadsProvider.getState()[node.attrs.data as string]
  if (upload?.state === 'done') return schema.node('embed', { kind: 'image', data: upload.key })
  return upload ? node : []
}

/** The text with its pictures as far as they are up. */
export const insertUploadedImages = (doc: Node): Node =>
  doc.copy(Fragment.from(doc.children.map((line) => line.copy(Fragment.from(line.children.flatMap(settled))))))
