/*
 * Double taps and keys both end in `zoomToNextScale`, which reads the current scale from the zoom
 * library through a ref and asks it for the next step. The library owns the scale, so steps
 * continue from wherever a pinch has left it.
 */
import { useRef } from 'react'
import { TransformComponent, TransformWrapper, type ReactZoomPanPinchRef } from 'react-zoom-pan-pinch'

import { prefersReducedMotion } from '../../motion/prefers-reduced-motion'
import { QuorviCachedNetworkImage } from '../QuorviCachedNetworkImage'

/**
 * Limits both pinching and the steps, which must agree on where the cycle starts again.
 */
const MAX_SCALE = 4

/** Returns the next integer, or 1 after the maximum. */
const nextScale = (scale: number) => (scale < MAX_SCALE ? Math.max(2, Math.floor(scale) + 1) : 1)

/**
 * Zooms by pinch, and in steps by double tap or Enter. A swipe beyond the edge of the image reaches the carousel around
 * it.
 */
export function ZoomedPicture({ picture, name }: { picture: string; name: string }) {
  const zoom = useRef<ReactZoomPanPinchRef>(null)
  const zoomToNextScale = (x: number, y: number) => {
    const view = zoom.current
    if (!view) return
    // From 1 the steps are 2, 3, 4 and back to 1. A pinched 2.6 goes to 3, and 0.5 goes to 2.
    const scale = nextScale(view.state.scale)
    const time = prefersReducedMotion() ? 0 : 300
    void (scale === 1 ? view.resetTransform(time) : view.zoomToPoint(scale, x, y, time))
  }
  return (
    <div
      role="button"
      tabIndex={0}
      aria-label={name}
      onDoubleClick={({ clientX, clientY }) => zoomToNextScale(clientX, clientY)}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' && event.key !== ' ') return
        // Otherwise the space bar would also scroll.
        event.preventDefault()
        // A key press has no position, so the middle of the window is used.
        zoomToNextScale(innerWidth / 2, innerHeight / 2)
      }}
      className="size-full touch-none -outline-offset-2"
    >
      <TransformWrapper
        ref={zoom}
        minScale={0.5}
        maxScale={MAX_SCALE}
        centerZoomedOut
        doubleClick={{ disabled: true }}
        panning={{ releaseAtBounds: true }}
      >
        <TransformComponent wrapperClass="size-full!" contentClass="size-full!">
          <QuorviCachedNetworkImage url={picture} fit="contain" className="size-full" />
        </TransformComponent>
      </TransformWrapper>
    </div>
  )
}
