import { useRef } from 'react'
import { TransformComponent, TransformWrapper, type ReactZoomPanPinchRef } from 'react-zoom-pan-pinch'

import { QuorviCachedNetworkImage } from '../QuorviCachedNetworkImage'

const LARGEST = 4

/** The next whole size, and after the largest the first again. */
const nextScale = (scale: number) => (scale < LARGEST ? Math.max(2, Math.floor(scale) + 1) : 1)

/** Two fingers size it freely, two taps by steps around the finger. At its edge a swipe is for the row around it. */
export function ZoomedPicture({ picture }: { picture: string }) {
  const zoom = useRef<ReactZoomPanPinchRef>(null)
  const onDoubleClick = (event: React.MouseEvent) => {
    const view = zoom.current
    if (!view) return
    const scale = nextScale(view.state.scale)
    void (scale === 1 ? view.resetTransform(300) : view.zoomToPoint(scale, event.clientX, event.clientY, 300))
  }
  return (
    <div onDoubleClick={onDoubleClick} className="size-full touch-none">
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
