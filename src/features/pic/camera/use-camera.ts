import { useEffect, useEffectEvent, useState } from 'react'

import { logger } from '#/core/logger'
import { cameraErrorOf, openCamera, type Camera, type CameraError, type Lens } from '#/platform/camera'
import { onResume } from '#/platform/runtime'

/** Resolves when the previous camera has closed. A phone can only open one at a time. */
let closed: Promise<unknown> = Promise.resolve()

interface Opened {
  readonly camera?: Camera
  readonly error?: CameraError
}

/** Opens the phone's camera while `isEnabled`. Returns neither `camera` nor `error` until it has opened or failed. */
export function useCamera(isEnabled: boolean) {
  // Each new object opens the camera again.
  const [request, setRequest] = useState<{ readonly lens: Lens }>({ lens: 'back' })
  const [{ camera, error }, setOpened] = useState<Opened>({})

  useEffect(() => {
    if (!isEnabled) return
    let isCancelled = false
    const opening = closed.then(() => (isCancelled ? undefined : openCamera(request.lens)))
    opening.then(
      (opened) => {
        if (isCancelled || !opened) return
        setOpened({ camera: opened })
        opened.stream.getVideoTracks()[0]?.addEventListener('ended', () => setOpened({ error: 'taken' }))
      },
      (error: unknown) => {
        logger.warning('Opening the camera failed', error)
        if (!isCancelled) setOpened({ error: cameraErrorOf(error) })
      },
    )
    return () => {
      isCancelled = true
      setOpened({})
      closed = opening.then(
        (opened) => opened?.close(),
        () => {},
      )
    }
  }, [isEnabled, request])

  const retry = () => setRequest({ ...request })
  // The user may have granted the permission in the settings, or closed the app that was using the camera.
  const onReturn = useEffectEvent(() => error && retry())
  useEffect(() => onResume(() => onReturn()), [])

  const switchLens = () => setRequest({ lens: camera?.lens === 'back' ? 'front' : 'back' })
  return { camera, error, switchLens, retry }
}
