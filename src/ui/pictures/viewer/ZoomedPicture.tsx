import { useRef } from 'react'
import { TransformComponent, TransformWrapper, type ReactZoomPanPinchRef } from 'react-zoom-pan-pinch'

import { prefersReducedMotion } from '../../motion/prefers-reduced-motion'
import { QuorviCachedNetworkImage } from '../QuorviCachedNetworkImage'

const LARGEST = 4

/** The next whole size, and after the largest the first again. */
const nextScale = (scale: number) => (scale < LARGEST ? Math.max(2, Math.floor(scale) + 1) : 1)

/** Two fingers size it freely, two taps by steps around the finger, and Enter around its middle. At its edge a swipe is for the row around it. */
export function ZoomedPicture({ picture, name }: { picture: string; name: string }) {
  const zoom = useRef<ReactZoomPanPinchRef>(null)
  const enlarge = (x: number, y: number) => {
    const view = zoom.current
    if (!view) return
    const scale = nextScale(view.state.scale)
    const time = prefersReducedMotion() ? 0 : 300
    void (scale === 1 ? view.resetTransform(time) : view.zoomToPoint(scale, x, y, time))
  }
  return (
    <div
      role="button"
      tabIndex={0}
      aria-label={name}
      onDoubleClick={({ clientX, clientY }) => enlarge(clientX, clientY)}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' && event.key !== ' ') return
        event.preventDefault()
        enlarge(innerWidth / 2, innerHeight / 2)
      }}
      className="size-full touch-none -outline-offset-2"
    >
      <TransformWrapper
        ref={zoom}
        minScale={0.5}
        maxScale={LARGEST}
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
