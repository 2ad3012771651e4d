import type { RefObject } from 'react'

import type { Camera } from '#/platform/camera'

import artist from './overlay.svg'

/** The elements that `composePhoto` draws. */
interface SceneRefs {
  readonly area: RefObject<HTMLDivElement | null>
  readonly video: RefObject<HTMLVideoElement | null>
  readonly photo: RefObject<HTMLImageElement | null>
  readonly artist: RefObject<HTMLImageElement | null>
}

interface ViewfinderProps {
  readonly scene: SceneRefs
  readonly camera: Camera | undefined
  /** The URL of a photo from the gallery, shown instead of the camera. */
  readonly picked: string | undefined
  readonly isReady: boolean
  readonly onReady: () => void
  /** Shown over the image. */
  readonly children: React.ReactNode
}

const FILL = 'absolute inset-0 size-full object-cover'

export function Viewfinder({ scene, camera, picked, isReady, onReady, children }: ViewfinderProps) {
  return (
    <div ref={scene.area} className="relative min-h-0 grow overflow-hidden bg-grey-900 text-white">
      {picked ? (
        <img ref={scene.photo} src={picked} alt="" onLoad={onReady} className={FILL} />
      ) : (
        <video
          ref={scene.video}
          autoPlay
          muted
          playsInline
          onLoadedData={onReady}
          // Mirrored, because users know their own face from the mirror.
          className={`${FILL} ${camera?.lens === 'front' ? '-scale-x-100' : ''}`}
        />
      )}
      <img
        ref={scene.artist}
        src={artist}
        alt=""
        hidden={!isReady}
        className="absolute top-0 left-1/2 h-full max-w-none -translate-x-1/2"
      />
      {children}
    </div>
  )
}
