import { isNative, platform } from '#/platform/runtime'

export type Lens = 'front' | 'back'

/** "refused": no permission. "missing": there is no camera. "taken": another app is using it. */
export type CameraError = 'refused' | 'missing' | 'taken'

export interface Camera {
  readonly stream: MediaStream
  readonly lens: Lens
  readonly lightTorch: (isOn: boolean) => void
  readonly close: () => void
}

/** Enough for a photo as large as the screen. */
const SIZE = { width: { ideal: 1920 }, height: { ideal: 1080 } }

const ERRORS: Readonly<Record<string, CameraError>> = {
  NotAllowedError: 'refused',
  SecurityError: 'refused',
  NotFoundError: 'missing',
  OverconstrainedError: 'missing',
}

/** Opens the camera on this side, or the only one. The first time the user is asked for permission. */
export async function openCamera(side: Lens): Promise<Camera> {
  // No audio: if the user denied the microphone, the whole request would fail.
  const facingMode = { ideal: side === 'front' ? 'user' : 'environment' }
  const stream = await navigator.mediaDevices.getUserMedia({ video: { ...SIZE, facingMode } })
  const [track] = stream.getVideoTracks()
  return {
    stream,
    // A camera without `facingMode` is a webcam, which faces the user.
    lens: track?.getSettings().facingMode === 'environment' ? 'back' : 'front',
    lightTorch(isOn) {
      if (!track?.getCapabilities?.() || !('torch' in track.getCapabilities())) return
      void track.applyConstraints({ advanced: [{ torch: isOn } as MediaTrackConstraintSet] }).catch(() => {})
    },
    close: () => track?.stop(),
  }
}

export function cameraErrorOf(error: unknown): CameraError {
  // Without HTTPS `mediaDevices` is undefined, and the access throws a TypeError.
  if (!(error instanceof DOMException)) return 'missing'
  return ERRORS[error.name] ?? 'taken'
}

/** A thumbnail of the latest photo. Null on Android, where it would need the permission to read all images. */
export const latestPhoto = async (): Promise<string | null> =>
  isNative() && platform() === 'ios' ? (await import('./phone')).latestPhoto() : null
