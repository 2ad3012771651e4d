import { toBlob } from '../to-blob'

interface Area {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** In pixels. More than the app ever shows, and few enough for a low-end device to render. */
const MAX_SIDE = 1_600

/** Returns a part of an image as a new JPEG, without metadata such as location and device. */
export async function cropToJpeg(picture: string, { x, y, width, height }: Area): Promise<Blob> {
  const image = new Image()
  image.src = picture
  await image.decode()
  const scale = Math.min(1, MAX_SIDE / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const context = canvas.getContext('2d')!
  // JPEG has no transparency: without a background, transparent parts would become black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, x, y, width, height, 0, 0, canvas.width, canvas.height)
  return toBlob(canvas, 'image/jpeg', 0.9)
}
