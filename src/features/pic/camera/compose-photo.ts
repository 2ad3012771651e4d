import { toBlob } from '#/ui/pictures/to-blob'

/** Pixels to a point of the screen. */
const SHARPNESS = 3

interface Scene {
  /** The place on the screen that the photograph shows. */
  readonly area: Element
  readonly subject: HTMLVideoElement | HTMLImageElement
  readonly isMirrored: boolean
  /** The artist, who stands before the subject. */
  readonly artist: HTMLImageElement | null
}

const sizeOf = (subject: HTMLVideoElement | HTMLImageElement) =>
  subject instanceof HTMLVideoElement
    ? { width: subject.videoWidth, height: subject.videoHeight }
    : { width: subject.naturalWidth, height: subject.naturalHeight }

/** Draws what the person sees: the subject fills the area, the artist is as high as it and stands in its middle. */
export function composePhoto({ area, subject, isMirrored, artist }: Scene): Promise<Blob> {
  const canvas = document.createElement('canvas')
  const width = (canvas.width = Math.round(area.clientWidth * SHARPNESS))
  const height = (canvas.height = Math.round(area.clientHeight * SHARPNESS))
  const context = canvas.getContext('2d')!
  const drawInMiddle = (picture: typeof subject, scale: number) => {
    const size = sizeOf(picture)
    const [wide, high] = [size.width * scale, size.height * scale]
    context.drawImage(picture, (width - wide) / 2, (height - high) / 2, wide, high)
  }

  const size = sizeOf(subject)
  if (size.width === 0) throw new Error('The subject shows no picture yet')
  context.save()
  if (isMirrored) context.setTransform(-1, 0, 0, 1, width, 0)
  drawInMiddle(subject, Math.max(width / size.width, height / size.height))
  context.restore()
  if (artist?.naturalHeight) drawInMiddle(artist, height / artist.naturalHeight)
  return toBlob(canvas, 'image/png')
}
