/*
 * Composes a photo from the camera, or from a picture of the gallery, with the artist drawn over
 * it. The current source goes to `Viewfinder`, which reports when its image is loaded, and only
 * then can the shutter be used. The shutter starts the countdown or calls `shoot` directly, which
 * hands the elements on the screen to `composePhoto` and opens the result in a dialog. The refs
 * are shared: `Viewfinder` fills them and `shoot` reads them.
 */
import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'

import { logger } from '#/core/logger'
import { useTexts } from '#/l10n'
import { picCameraScreen, topOverlay, useOverlay } from '#/navigation'
import { pickFiles } from '#/platform/files'
import { IconButton } from '#/ui/controls/IconButton'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { CancelIcon } from '#/ui/icons'
import { cropPicture } from '#/ui/pictures/crop'

import { CameraBar, type Flash } from './CameraBar'
import { CameraNotice, CameraErrorNotice } from './CameraNotice'
import { composePhoto } from './compose-photo'
import { showPhoto } from './photo-dialog'
import { useCamera } from './use-camera'
import { useCountdown } from './use-countdown'
import { Viewfinder } from './Viewfinder'

/**
 * Width divided by height, about 0.65, to which a picked photo is cropped.
 */
const ASPECT_RATIO = 5.5 / 8.5
/** In seconds. */
const TIMERS = [0, 3, 7, 10]
/**
 * Pressing the button goes through them in this order. For "off", `nextOf` computes (2 + 1) % 3 =
 * 0, which is "auto" again.
 */
const FLASHES: readonly Flash[] = ['auto', 'torch', 'off']

/** After the last value the first one follows. */
const nextOf = <Value,>(values: readonly Value[], value: Value): Value =>
  values[(values.indexOf(value) + 1) % values.length]!

/** Takes a photo of the user together with the artist. */
export function PicCameraScreen() {
  const t = useTexts()
  const { close } = useOverlay()
  const area = useRef<HTMLDivElement>(null)
  const video = useRef<HTMLVideoElement>(null)
  const photo = useRef<HTMLImageElement>(null)
  const artist = useRef<HTMLImageElement>(null)
  /** The object URL of a photo from the gallery. */
  const [picked, setPicked] = useState<string>()
  // The argument is false while a picked photo replaces the camera.
  const { camera, error, switchLens, retry } = useCamera(!picked)
  const [flash, setFlash] = useState<Flash>('auto')
  const [timer, setTimer] = useState(3)
  /** The source whose image is on the screen: `picked` or `camera`. */
  const [shownSource, setShownSource] = useState<unknown>()
  const source = picked ?? camera
  // A change of the source makes this false at once, without a reset, until the new image has
  // loaded. The check for undefined matters at the start, when both values are undefined and would
  // count as equal.
  const isReady = source !== undefined && shownSource === source

  // The clean-up still sees the previous `picked`, so the old object URL is released when another
  // photo replaces it and when the screen closes.
  useEffect(() => () => URL.revokeObjectURL(picked ?? ''), [picked])
  useEffect(() => {
    // A stream can only be attached through the element, not through a URL. The video element is
    // absent while a picked photo is shown.
    if (video.current) video.current.srcObject = camera?.stream ?? null
  }, [camera])
  // Runs again for a new camera, so that the torch setting carries over. "auto" counts as not lit
  // here, like "off".
  useEffect(() => camera?.lightTorch(flash === 'torch'), [camera, flash])

  const { mutate: shoot, isPending: isSaving } = useMutation({
    async mutationFn() {
      // The viewfinder renders either the photo or the video, so at most one of these refs is set.
      const subject = photo.current ?? video.current
      if (!area.current || !subject) return
      // Freezes the picture, so that the photo shows the moment of the shot. `onSettled` resumes
      // the video after success and failure alike.
      video.current?.pause()
      // The viewfinder mirrors the front camera with CSS, which does not affect drawing to a
      // canvas, so the composition has to mirror it again. A picked photo is shown unmirrored.
      const isMirrored = !picked && camera?.lens === 'front'
      const taken = await composePhoto({ area: area.current, subject, isMirrored, artist: artist.current })
      // The user may have closed the camera while the photo was composed.
      if (topOverlay()?.kind === picCameraScreen.kind) void showPhoto(taken)
    },
    onError(error) {
      logger.error('Taking the photo failed', error)
      SnackbarUtil.showErrorSnackbar(t.errorOccurred)
    },
    onSettled: () => void video.current?.play(),
  })
  // Checks `isReady` again, because the source may have changed during the countdown.
  const { secondsLeft, start, stop } = useCountdown(() => isReady && shoot())

  // Stops the countdown first, so that no photo is taken while the user is choosing one.
  // Cancelling the choice or the cropping keeps the current source.
  async function pick() {
    stop()
    const [file] = await pickFiles('image/*')
    const cropped = file && (await cropPicture(file, ASPECT_RATIO))
    if (cropped) setPicked(URL.createObjectURL(cropped))
  }

  // A running countdown disables the shutter, so it cannot be started twice. A picked photo
  // ignores the timer and is composed at once.
  return (
    <div role="dialog" aria-modal aria-label={t.openCamera} className="flex h-full flex-col bg-white">
      <header className="flex shrink-0 justify-end px-8 pt-safe-4 pb-4">
        <IconButton icon={CancelIcon} label={t.close} onPressed={close} />
      </header>
      <Viewfinder
        scene={{ area, video, photo, artist }}
        camera={camera}
        picked={picked}
        isReady={isReady}
        onReady={() => setShownSource(source)}
      >
        {error && !picked && <CameraErrorNotice error={error} onRetry={retry} />}
        {!error && !isReady && <CameraNotice>{t.initializingCamera}</CameraNotice>}
        {isSaving && <CameraNotice>{t.composingImage}</CameraNotice>}
        {secondsLeft !== undefined && secondsLeft > 0 && (
          <p
            role="timer"
            className="absolute inset-x-0 top-64 text-center text-[120px]/[1] font-bold tabular-nums drop-shadow-[0_2px_8px_#0008]"
          >
            {secondsLeft}
          </p>
        )}
      </Viewfinder>
      <CameraBar
        flash={flash}
        timer={timer}
        hasPicked={picked !== undefined}
        canShoot={isReady && !isSaving && secondsLeft === undefined}
        onPick={() => void pick()}
        onFlash={() => setFlash(nextOf(FLASHES, flash))}
        onTimer={() => setTimer(nextOf(TIMERS, timer))}
        onShoot={() => (picked || timer === 0 ? shoot() : start(timer))}
        onSwitchLens={switchLens}
      />
    </div>
  )
}
