import { toBlob } from '../to-blob'

interface Area {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** Larger than any screen shows it, and small enough for a cheap phone to draw. */
const MAX_SIDE = 1_600

/** A part of a picture as a JPEG of its own; what the file says about place and phone stays behind. */
export async function cropToJpeg(picture: string, { x, y, width, height }: Area): Promise<Blob> {
  const image = new Image()
  image.src = picture
  await image.decode()
  const scale = Math.min(1, MAX_SIDE / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  canvas.getContext('2d')!.drawImage(image, x, y, width, height, 0, 0, canvas.width, canvas.height)
  return toBlob(canvas, 'image/jpeg', 0.9)
}
