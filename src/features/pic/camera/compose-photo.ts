import { toBlob } from '#/ui/pictures/to-blob'

/** Pixels of the photo per CSS pixel. */
const PIXEL_RATIO = 3

interface Scene {
  /** The part of the screen that the photo shows. */
  readonly area: Element
  readonly subject: HTMLVideoElement | HTMLImageElement
  readonly isMirrored: boolean
  /** Drawn over the subject. */
  readonly artist: HTMLImageElement | null
}

const sizeOf = (subject: HTMLVideoElement | HTMLImageElement) =>
  subject instanceof HTMLVideoElement
    ? { width: subject.videoWidth, height: subject.videoHeight }
    : { width: subject.naturalWidth, height: subject.naturalHeight }

/** Draws what the viewfinder shows: the subject covers the area, the artist is centred and as high as the area. */
export function composePhoto({ area, subject, isMirrored, artist }: Scene): Promise<Blob> {
  const canvas = document.createElement('canvas')
  const width = (canvas.width = Math.round(area.clientWidth * PIXEL_RATIO))
  const height = (canvas.height = Math.round(area.clientHeight * PIXEL_RATIO))
  const context = canvas.getContext('2d')!
  const drawInMiddle = (image: typeof subject, scale: number) => {
    const size = sizeOf(image)
    const [wide, high] = [size.width * scale, size.height * scale]
    context.drawImage(image, (width - wide) / 2, (height - high) / 2, wide, high)
  }

  const size = sizeOf(subject)
  if (size.width === 0) throw new Error('The subject has no image yet')
  context.save()
  if (isMirrored) context.setTransform(-1, 0, 0, 1, width, 0)
  drawInMiddle(subject, Math.max(width / size.width, height / size.height))
  context.restore()
  if (artist?.naturalHeight) drawInMiddle(artist, height / artist.naturalHeight)
  return toBlob(canvas, 'image/png')
}
