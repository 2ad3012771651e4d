/*
 * Lays a decorative canvas behind the card and hands it to celebrate after 300 ms; a failure there
 * is logged and leaves the dialog working.
 */
import { useEffect, useRef } from 'react'

import { logger } from '#/core/logger'

import { celebrate } from './celebrate'

/** Starts behind the card, after its opening animation. */
export function Confetti() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const timer = setTimeout(() => {
      if (canvas.current)
        celebrate(canvas.current).catch((error: unknown) => logger.warning('Loading the confetti failed', error))
    }, 300)
    // Closing the dialog earlier cancels the burst before celebrate is called.
    return () => clearTimeout(timer)
  }, [])
  return <canvas ref={canvas} aria-hidden className="pointer-events-none fixed inset-0 -z-1 size-full" />
}
