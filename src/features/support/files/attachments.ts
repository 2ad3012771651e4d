import { publicUrl } from '#/backend/storage'
import type { QnaAttachment } from '#/models/support'

export const BUCKET = 'qna_attachments'

export const attachmentUrl = ({ filePath }: QnaAttachment): string => publicUrl(BUCKET, filePath)

/** Old files have no type. Images among them are recognised by their extension. */
export function mediaTypeOf({ fileType, fileName }: QnaAttachment): 'picture' | 'video' | 'file' {
  if (fileType?.startsWith('image/') || /\.(jpe?g|png|gif)$/i.test(fileName)) return 'picture'
  return fileType?.startsWith('video/') ? 'video' : 'file'
}
