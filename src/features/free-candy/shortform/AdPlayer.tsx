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

interface FilmPlayerProps {
  readonly film: ShortformAd
  readonly ad: FreeChargeAdGa4Context
  readonly onStarted: () => void
  /** The player waits for data, or goes on, or waits for the user to tap "play". */
  readonly onWaiting: (isWaiting: boolean) => void
  readonly onFailed: (error: unknown) => void
}

/** The last seconds are counted, and show the way to what the film is about. */
const LAST_SECONDS = 5

/** How long the end of a film keeps anybody waiting for the server. */
const TIMEOUT = 5_000

/** Plays a film once. Its end pays; whoever leaves earlier is asked. */
export function AdPlayer({ film, ad, onStarted, onWaiting, onFailed }: FilmPlayerProps) {
  const t = useTexts()
  const { close } = useOverlay()
  const player = useRef<HTMLVideoElement>(null)
  const isOver = useRef(false)
  const [left, setLeft] = useState(Infinity)
  const [hasBegun, setBegun] = useState(false)
  const [isReporting, setReporting] = useState(false)
  const [isViewed, setViewed] = useState(false)
  const [isAsking, setAsking] = useState(false)
  /** By a headset, by another application that has taken the sound, or because the phone wants a tap first. */
  const [isPaused, setPaused] = useState(false)
  /** Chromium plays no playlist of another server without it, and some servers send their films only without it. */
  const [withCors, setWithCors] = useState(true)
  const [followLink] = useState(() => ctaLink(film, ad))

  const play = () =>
    void player.current?.play().catch((error: Error) => {
      // A video that cannot be loaded fires `error` as well, and a pause is no failure.
      if (error.name !== 'NotAllowedError') return
      setPaused(true)
      onWaiting(false)
    })
  // With `autoPlay`, nothing would tell that the phone has not started the video (iPhones in low power mode).
  const start = useEffectEvent(play)
  useEffect(() => start(), [withCors])
  const follow = useEffectEvent((state: 'resumed' | 'paused') => {
    if (state === 'paused') player.current?.pause()
    // One that is over would begin anew.
    else if (!isAsking && !player.current?.ended) play()
  })
  useEffect(() => onLifecycle((state) => follow(state)), [])

  function begin() {
    onWaiting(false)
    if (hasBegun) return
    setBegun(true)
    onStarted()
    void logAdImpression(ad)
  }

  async function end() {
    // A headset may play the film again, which pays no second time.
    if (isOver.current) return
    isOver.current = true
    setReporting(true)
    try {
      const view = await reportView(film, TIMEOUT)
      setViewed(true)
      void handleViewResult(film, view, ad)
    } catch (error) {
      logger.warning('The server may not know yet that a film was watched', error)
      void retryViewReport(film, ad)
    } finally {
      setReporting(false)
    }
  }

  async function leave() {
    if (!hasBegun || player.current?.ended) return close()
    player.current?.pause()
    setAsking(true)
    const isSure = await showSimpleDialog({ title: t.confirmCloseAd, content: t.closeAdWarning, cancel: true })
    setAsking(false)
    if (isSure) close()
    else play()
  }
  useOverlayBack(() => void leave())

  async function openLink(address: string) {
    await followLink(address)
    if (isViewed) close()
  }

  const seconds = Math.trunc(left)
  return (
    <LoadingOverlay isVisible={isReporting}>
      <video
        key={Number(withCors)}
        ref={player}
        src={film.videoUrl}
        crossOrigin={withCors ? 'anonymous' : undefined}
        playsInline
        onPlaying={begin}
        onPlay={() => {
          setPaused(false)
          if (!hasBegun) onWaiting(true)
        }}
        onPause={({ currentTarget }) => setPaused(!currentTarget.ended)}
        onWaiting={() => onWaiting(true)}
        onTimeUpdate={({ currentTarget: { duration, currentTime } }) => setLeft(duration - currentTime)}
        onEnded={() => void end()}
        onError={({ currentTarget }) => {
          if (withCors && !hasBegun) setWithCors(false)
          else onFailed(currentTarget.error)
        }}
        className="absolute inset-0 size-full object-cover"
      />
      {isPaused && !isAsking && (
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
        onClose={() => void leave()}
      />
      {film.ctaUrl && left <= LAST_SECONDS && (
        <button
          type="button"
          disabled={isReporting}
          onClick={() => void openLink(film.ctaUrl!)}
          className="press absolute inset-x-24 bottom-[calc(--spacing(24)+env(safe-area-inset-bottom))] min-h-52 rounded-26 bg-accessible-primary px-16 text-16 font-bold text-on-accessible-primary ring-2 ring-white/50"
        >
          {t.more}
        </button>
      )}
    </LoadingOverlay>
  )
}
