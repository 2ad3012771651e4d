/*
 * Draws one inquiry of the list as a single button with its title, status chip, first file and
 * time of the last update. The card keeps no state: its row comes from the list's data, and a tap
 * is handed on to `onTap`. The media type of the file decides whether its preview is a picture, a
 * video or a plain icon.
 */
import { formatDateTime } from '#/core/date-time'
import type { QnaAttachment } from '#/models/support'
import { QuorviSurface } from '#/ui/controls/Surface'
import { AttachmentIcon, TimeIcon } from '#/ui/icons'
import { ImageThumbnail } from '#/ui/pictures/thumbnails'

import { attachmentUrl, mediaTypeOf } from '../files/attachments'
import { VideoPreview } from '../files/VideoPreview'
import { QnaStatusChip } from '../StatusChip'
import type { ListedThread } from './threads'

interface QnaThreadCardProps extends ListedThread {
  readonly onTap: () => void
}

/**
 * The formatted time is cut to 16 characters, enough for an ISO-style date with hours and minutes,
 * and a space replaces its `T`.
 */
export const QnaThreadCard = ({ thread, hasArrived, firstFile, onTap }: QnaThreadCardProps) => (
  <button type="button" onClick={onTap} className="press block w-full rounded-12 text-left">
    <QuorviSurface className="grid justify-items-start gap-8 p-16">
      <b className="text-16/22 wrap-anywhere">{thread.title}</b>
      <QnaStatusChip thread={thread} hasArrived={hasArrived} />
      {firstFile && <FilePreview file={firstFile} />}
      <span className="flex items-center gap-4 text-12 text-grey-700 tabular-nums">
        <TimeIcon aria-hidden className="size-14" />
        {formatDateTime({ ...thread.updatedAt, isUtc: false })
          .slice(0, 16)
          .replace('T', ' ')}
      </span>
    </QuorviSurface>
  </button>
)

/**
 * Shared by the three kinds of preview, so that a card keeps its height whatever type its file
 * has.
 */
const PLACE = 'h-120 w-full rounded-8'

function FilePreview({ file }: { file: QnaAttachment }) {
  const kind = mediaTypeOf(file)
  if (kind === 'picture')
    return <ImageThumbnail source={attachmentUrl(file)} alt="" className={`[&_img]:object-top ${PLACE}`} />
  if (kind === 'video') return <VideoPreview source={attachmentUrl(file)} alt="" className={PLACE} />
  return (
    <span className={`grid place-items-center bg-grey-100 text-grey-600 ${PLACE}`}>
      <AttachmentIcon aria-hidden className="size-24" />
    </span>
  )
}
