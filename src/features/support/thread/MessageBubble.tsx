/*
 * Draws one message of an inquiry as a bubble with its text, files and time. A message with files
 * but no text gets no bubble, and its time is passed on to be drawn over the pictures instead.
 * Tapping a file opens it by its kind: a picture in the viewer, a video on its own page, anything
 * else outside the app. In a bubble with text, the progress of an upload takes the place of the
 * time.
 */
import { texts, useTimeAgo } from '#/l10n'
import type { QnaAttachment, QnaMessage } from '#/models/support'
import { show } from '#/navigation'
import { openUrlExternally } from '#/platform/links'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { ImageThumbnail } from '#/ui/pictures/thumbnails'
import { showPictures } from '#/ui/pictures/viewer'
import { LongText } from '#/ui/rich-text/LongText'

import { attachmentUrl, mediaTypeOf } from '../files/attachments'
import { VideoPreview } from '../files/VideoPreview'
import { UploadProgress } from '../UploadProgress'
import { uploadsProvider } from '../uploads'
import { qnaVideoPlayerPage } from './video-player'

/**
 * A refusal and a rejection both end as false, so either way the user sees the same message and
 * the promise does not reject.
 */
async function openFile(file: QnaAttachment): Promise<void> {
  const isOpen = await openUrlExternally(attachmentUrl(file)).catch(() => false)
  if (!isOpen) SnackbarUtil.showErrorSnackbar(texts().cannotOpenLink)
}

interface MessageProps {
  readonly message: QnaMessage
  readonly isMine: boolean
  /** For screen readers. Others see it by the side and the colour. */
  readonly sender: string | null | undefined
}

/** One message: the user's on the right, support's on the left. */
export function QnaMessageBubble({ message, isMine, sender }: MessageProps) {
  // Hooks come before the early return below, because React needs the same hooks in the same order
  // in each render.
  const time = useTimeAgo(message.createdAt)
  const upload = uploadsProvider((all) => all[message.threadId])
  // The store holds one upload per thread, so the ids are compared to show progress only in the
  // bubble being sent. Without an upload the left side is undefined and matches no id.
  const isUploading = upload?.message.id === message.id
  const side = isMine ? 'self-end' : 'self-start'
  if (!message.content && message.attachments.length > 0) {
    return (
      <div className={`relative grid w-200 max-w-[75%] gap-8 ${side}`}>
        <span className="sr-only">{sender}</span>
        <Attachments message={message} time={time} />
      </div>
    )
  }
  return (
    <div
      // With files it has its final width before they are loaded.
      className={`relative grid max-w-[70%] gap-8 rounded-20 px-14 py-10 text-14/20 ${message.attachments.length > 0 ? 'w-full' : ''} ${side} ${isMine ? 'bg-primary text-on-primary' : 'bg-grey-200 text-black'}`}
    >
      <span className="sr-only">{sender}</span>
      {message.content && (
        <p className="wrap-anywhere whitespace-pre-wrap">
          <LongText text={message.content} />
        </p>
      )}
      <Attachments message={message} />
      {isUploading && <UploadProgress sent={upload.sent} />}
      {message.content && !isUploading && (
        <time className={`-mt-4 text-12 ${isMine ? 'text-right opacity-85' : 'text-grey-700'}`}>{time}</time>
      )}
    </div>
  )
}

/** The files of a message. `time` is shown on its images if there is no text. */
function Attachments({ message, time }: { message: QnaMessage; time?: string }) {
  // The viewer gets pictures only, so its start index counts these and not all files. With a video
  // and then pictures A and B, a tap on B gives the index 1, not 2.
  const pictures = message.attachments.filter((file) => mediaTypeOf(file) === 'picture')
  return message.attachments.map((file) => {
    const url = attachmentUrl(file)
    const kind = mediaTypeOf(file)
    if (kind === 'file') {
      return (
        <button
          key={file.id}
          type="button"
          onClick={() => void openFile(file)}
          className="press min-h-32 text-left font-medium wrap-anywhere text-[#1a56c4] underline"
        >
          {file.fileName}
        </button>
      )
    }
    if (kind === 'video') {
      return (
        <button
          key={file.id}
          type="button"
          onClick={() => void show(qnaVideoPlayerPage({ url }))}
          className="press w-full rounded-16"
        >
          <VideoPreview source={url} alt={file.fileName} className="h-112 w-full rounded-16" />
        </button>
      )
    }
    // Only pictures get here, so indexOf finds the file: filter keeps the same objects.
    return (
      <button
        key={file.id}
        type="button"
        onClick={() => void showPictures({ pictures: pictures.map(attachmentUrl), first: pictures.indexOf(file) })}
        className="press relative w-full rounded-16"
      >
        <ImageThumbnail source={url} alt={file.fileName} className="h-150 w-full rounded-16 [&_img]:object-top" />
        {time && (
          <time className="absolute right-8 bottom-8 rounded-full bg-black/60 px-8 py-2 text-12 text-white">
            {time}
          </time>
        )}
      </button>
    )
  })
}
