import { isNative, platform } from '#/platform/runtime'

export type Lens = 'front' | 'back'

/** Why there is no camera: not allowed, none there, or held by another application. */
export type CameraError = 'refused' | 'missing' | 'taken'

export interface Camera {
  readonly stream: MediaStream
  readonly lens: Lens
  readonly lightTorch: (isOn: boolean) => void
  readonly close: () => void
}

/** As sharp as a photograph of the screen's size can be. */
const SIZE = { width: { ideal: 1920 }, height: { ideal: 1080 } }

const TROUBLES: Readonly<Record<string, CameraError>> = {
  NotAllowedError: 'refused',
  SecurityError: 'refused',
  NotFoundError: 'missing',
  OverconstrainedError: 'missing',
}

/** Opens the lens on this side, or the only one; asks for the permission when it is the first time. */
export async function openCamera(side: Lens): Promise<Camera> {
  // Without sound: a refused microphone would refuse the picture too.
  const facingMode = { ideal: side === 'front' ? 'user' : 'environment' }
  const stream = await navigator.mediaDevices.getUserMedia({ video: { ...SIZE, facingMode } })
  const [track] = stream.getVideoTracks()
  return {
    stream,
    // A camera that names no side stands on a desk and looks at the person.
    lens: track?.getSettings().facingMode === 'environment' ? 'back' : 'front',
    lightTorch(isOn) {
      if (!track?.getCapabilities?.() || !('torch' in track.getCapabilities())) return
      void track.applyConstraints({ advanced: [{ torch: isOn } as MediaTrackConstraintSet] }).catch(() => {})
    },
    close: () => track?.stop(),
  }
}

export function cameraErrorOf(error: unknown): CameraError {
  // Pages that did not come in a safe way have no cameras at all.
  if (!(error instanceof DOMException)) return 'missing'
  return TROUBLES[error.name] ?? 'taken'
}

/** The newest photograph, small. Android tells it only to those who may read all pictures, which is too much to ask. */
export const latestPhoto = async (): Promise<string | null> =>
  isNative() && platform() === 'ios' ? (await import('./phone')).latestPhoto() : null
