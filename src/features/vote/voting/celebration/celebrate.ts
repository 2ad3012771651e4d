import type { Shape } from 'canvas-confetti'

import starCandy from '#/ui/art/star-candy.svg'

const colours = ['#5329cc', '#8b6cf6', '#ffd0b5', '#ffc44d', '#ff8a70', '#ffffff']
const candySize = 96

/** A star candy, 20 px wide. The other pieces are 10 px wide. */
async function candyShape(): Promise<Shape> {
  const image = new Image()
  image.src = starCandy
  await image.decode()
  const drawing = document.createElement('canvas')
  drawing.width = candySize
  drawing.height = candySize
  drawing.getContext('2d')!.drawImage(image, 0, 0, candySize, candySize)
  const scale = 20 / candySize
  return {
    type: 'bitmap',
    bitmap: await createImageBitmap(drawing),
    matrix: new DOMMatrix([scale, 0, 0, scale, -10, -10]),
  }
}

/**
 * One burst from the centre of the canvas, which covers the screen. It goes up and down, where the card does not hide it.
 * Does nothing if the user prefers reduced motion.
 */
export async function celebrate(canvas: HTMLCanvasElement): Promise<void> {
  const [{ default: confetti }, candy] = await Promise.all([import('canvas-confetti'), candyShape()])
  const sharpness = Math.min(devicePixelRatio, 2)
  canvas.width = innerWidth * sharpness
  canvas.height = innerHeight * sharpness
  const throwPieces = confetti.create(canvas, { disableForReducedMotion: true })
  const burst = { spread: 110, gravity: 0.6 * sharpness, scalar: 1.3 * sharpness, ticks: 150, origin: { y: 0.48 } }
  const up = { ...burst, angle: 90, startVelocity: 38 * sharpness }
  const down = { ...burst, angle: 270, startVelocity: 30 * sharpness }
  const candies = { shapes: [candy], flat: true }
  await Promise.all([
    throwPieces({ ...up, particleCount: 13, colors: colours }),
    throwPieces({ ...up, ...candies, particleCount: 6 }),
    throwPieces({ ...down, particleCount: 8, colors: colours }),
    throwPieces({ ...down, ...candies, particleCount: 3 }),
  ])
}
