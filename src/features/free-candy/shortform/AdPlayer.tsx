import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { logAdImpression, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { logger } from '#/core/logger'
import { useTexts } from '#/l10n'
import { useOverlay, useOverlayBack } from '#/navigation'
import { onLifecycle } from '#/platform/runtime'
import { showSimpleDialog } from '#/ui/dialogs'
import { PlayFillIcon } from '#/ui/icons'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'

import { AdPlayerControls } from './AdPlayerControls'
import { ctaLink } from './cta-link'
import type { ShortformAd } from './shortform-ad'
import { reportView } from './view-reports'
import { retryViewReport, handleViewResult } from './view-result'

interface AdPlayerProps {
  readonly ad: ShortformAd
  readonly context: FreeChargeAdGa4Context
  readonly onStarted: () => void
  /** True while the video is loading. False while it plays, or waits for the user to tap "play". */
  readonly onWaiting: (isWaiting: boolean) => void
  readonly onFailed: (error: unknown) => void
}

/** The countdown and the advertiser's link are only shown in the last seconds. */
const LAST_SECONDS = 5

/** In milliseconds. How long the user waits for the server at the end of the ad. */
const TIMEOUT = 5_000

/** Plays an ad once. Only its end is rewarded, so closing it earlier needs a confirmation. */
export function AdPlayer({ ad, context, onStarted, onWaiting, onFailed }: AdPlayerProps) {
  const t = useTexts()
  const { close } = useOverlay()
  const player = useRef<HTMLVideoElement>(null)
  const hasEnded = useRef(false)
  const [secondsLeft, setSecondsLeft] = useState(Infinity)
  const [hasStarted, setStarted] = useState(false)
  const [isReporting, setReporting] = useState(false)
  const [isReported, setReported] = useState(false)
  const [isConfirming, setConfirming] = useState(false)
  /** By a headset, by another application that plays sound, or because the phone only starts a video after a tap. */
  const [isPaused, setPaused] = useState(false)
  /** Chromium only plays playlists of another origin with CORS. Some servers have none, so the retry is without. */
  const [withCors, setWithCors] = useState(true)
  const [followLink] = useState(() => ctaLink(ad, context))

  const play = () =>
    void player.current?.play().catch((error: Error) => {
      // A video that cannot be loaded fires `error` as well, and a pause is no failure.
      if (error.name !== 'NotAllowedError') return
      setPaused(true)
      onWaiting(false)
    })
  // Not with `autoPlay`: it does not report a phone that refuses to start the video (iPhones in low power mode).
  const start = useEffectEvent(play)
  useEffect(() => start(), [withCors])
  const handleLifecycle = useEffectEvent((state: 'resumed' | 'paused') => {
    if (state === 'paused') player.current?.pause()
    // `play` would restart a video that has ended.
    else if (!isConfirming && !player.current?.ended) play()
  })
  useEffect(() => onLifecycle((state) => handleLifecycle(state)), [])

  function handlePlaying() {
    onWaiting(false)
    if (hasStarted) return
    setStarted(true)
    onStarted()
    void logAdImpression(context)
  }

  async function handleEnd() {
    // A headset can replay the video. Only the first view is rewarded.
    if (hasEnded.current) return
    hasEnded.current = true
    setReporting(true)
    try {
      const view = await reportView(ad, TIMEOUT)
      setReported(true)
      void handleViewResult(ad, view, context)
    } catch (error) {
      logger.warning('Reporting the view of an ad failed, retrying', error)
      void retryViewReport(ad, context)
    } finally {
      setReporting(false)
    }
  }

  async function closeAfterConfirmation() {
    if (!hasStarted || player.current?.ended) return close()
    player.current?.pause()
    setConfirming(true)
    const isConfirmed = await showSimpleDialog({ title: t.confirmCloseAd, content: t.closeAdWarning, cancel: true })
    setConfirming(false)
    if (isConfirmed) close()
    else play()
  }
  useOverlayBack(() => void closeAfterConfirmation())

  async function openLink(url: string) {
    await followLink(url)
    if (isReported) close()
  }

  const seconds = Math.trunc(secondsLeft)
  return (
    <LoadingOverlay isVisible={isReporting}>
      <video
        key={Number(withCors)}
        ref={player}
        src={ad.videoUrl}
        crossOrigin={withCors ? 'anonymous' : undefined}
        playsInline
        onPlaying={handlePlaying}
        onPlay={() => {
          setPaused(false)
          if (!hasStarted) onWaiting(true)
        }}
        onPause={({ currentTarget }) => setPaused(!currentTarget.ended)}
        onWaiting={() => onWaiting(true)}
        onTimeUpdate={({ currentTarget: { duration, currentTime } }) => setSecondsLeft(duration - currentTime)}
        onEnded={() => void handleEnd()}
        onError={({ currentTarget }) => {
          if (withCors && !hasStarted) setWithCors(false)
          else onFailed(currentTarget.error)
        }}
        className="absolute inset-0 size-full object-cover"
      />
      {isPaused && !isConfirming && (
        <button
          type="button"
          aria-label={t.playVideo}
          onClick={play}
          className="absolute inset-0 grid place-items-center bg-black/30"
        >
          <span className="grid size-72 place-items-center rounded-full bg-black/60">
            <PlayFillIcon className="size-32" />
          </span>
        </button>
      )}
      <AdPlayerControls
        {...(seconds > 0 && seconds <= LAST_SECONDS && { secondsLeft: seconds })}
        onClose={() => void closeAfterConfirmation()}
      />
      {ad.ctaUrl && secondsLeft <= LAST_SECONDS && (
        <button
          type="button"
          disabled={isReporting}
          onClick={() => void openLink(ad.ctaUrl!)}
          className="press absolute inset-x-24 bottom-[calc(--spacing(24)+env(safe-area-inset-bottom))] min-h-52 rounded-26 bg-accessible-primary px-16 text-16 font-bold text-on-accessible-primary ring-2 ring-white/50"
        >
          {t.more}
        </button>
      )}
    </LoadingOverlay>
  )
}
