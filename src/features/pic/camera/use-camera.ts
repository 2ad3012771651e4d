import { useEffect, useEffectEvent, useState } from 'react'

import { logger } from '#/core/logger'
import { cameraErrorOf, openCamera, type Camera, type CameraError, type Lens } from '#/platform/camera'
import { onResume } from '#/platform/runtime'

/** A phone has one camera open at a time: the next one waits until the one before has closed. */
let closed: Promise<unknown> = Promise.resolve()

interface Opened {
  readonly camera?: Camera
  readonly trouble?: CameraError
}

/** The phone's camera while it is wanted: first nothing, then a camera or what stands in its way. */
export function useCamera(isWanted: boolean) {
  // Each wish opens a camera anew.
  const [wish, setWish] = useState<{ readonly lens: Lens }>({ lens: 'back' })
  const [{ camera, trouble }, setOpened] = useState<Opened>({})

  useEffect(() => {
    if (!isWanted) return
    let isLeft = false
    const opening = closed.then(() => (isLeft ? undefined : openCamera(wish.lens)))
    opening.then(
      (opened) => {
        if (isLeft || !opened) return
        setOpened({ camera: opened })
        opened.stream.getVideoTracks()[0]?.addEventListener('ended', () => setOpened({ trouble: 'taken' }))
      },
      (error: unknown) => {
        logger.warning('The camera did not open', error)
        if (!isLeft) setOpened({ trouble: cameraErrorOf(error) })
      },
    )
    return () => {
      isLeft = true
      setOpened({})
      closed = opening.then(
        (opened) => opened?.close(),
        () => {},
      )
    }
  }, [isWanted, wish])

  const retry = () => setWish({ ...wish })
  // They may come back from the phone's settings, or from the application that held the camera.
  const onReturn = useEffectEvent(() => trouble && retry())
  useEffect(() => onResume(() => onReturn()), [])

  const turn = () => setWish({ lens: camera?.lens === 'back' ? 'front' : 'back' })
  return { camera, trouble, turn, retry }
}
