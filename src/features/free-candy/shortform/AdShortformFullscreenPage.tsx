/*
 * Waits for the requested ad, then hands it to `AdPlayer`, which reports loading, start and
 * failure back through callbacks. Errors of the request, the player and the loading timeout all
 * end in `failure`, whose effect shows one message and closes the page.
 */
import { useEffect, useEffectEvent, useState } from 'react'

import { logger } from '#/core/logger'
import { TimeoutError } from '#/core/timeout'
import { AntiAbuseException, showRateLimitedDialog } from '#/features/account/anti-abuse'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { showSystemBars } from '#/platform/system-bars'
import { showSimpleDialog } from '#/ui/dialogs'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { AdPlayer } from './AdPlayer'
import { AdPlayerControls } from './AdPlayerControls'
import type { ShortformAd } from './shortform-ad'
import type { ShortformAdProps } from './show-shortform-ad'

/** In milliseconds. How long the user waits for a video to load. */
const TIMEOUT = 20_000

/** Plays one of our own video ads. Opens with a loading indicator while the ad is still requested. */
export function AdShortformFullscreenPage({ request, context }: ShortformAdProps) {
  const t = useTexts()
  const { open, close } = useOverlay()
  const [ad, setAd] = useState<ShortformAd>()
  const [isWaiting, setWaiting] = useState(true)
  const [hasStarted, setStarted] = useState(false)
  const [failure, setFailure] = useState<unknown>()
  // Keeps the first error. A later one leaves the state unchanged, so the effect below does not
  // show a second dialog.
  const fail = (error: unknown) => setFailure((first: unknown) => first ?? error)

  useEffect(() => {
    request.then(setAd, fail)
  }, [request])

  useEffect(() => {
    void showSystemBars(false)
    return () => void showSystemBars(true)
  }, [])

  // One limit covers the request and the video, because `isWaiting` starts as true. It stops while
  // the phone waits for a tap on "play", and a tap starts a new 20 seconds. After the start,
  // buffering has no limit.
  useEffect(() => {
    if (hasStarted || !isWaiting) return
    const timer = setTimeout(() => fail(new TimeoutError('Loading the ad timed out')), TIMEOUT)
    return () => clearTimeout(timer)
  }, [hasStarted, isWaiting])

  const showFailure = useEffectEvent(async (error: unknown) => {
    logger.error('Playing a shortform ad failed', error)
    // The user has already closed the ad and may be doing something else.
    if (!open) return
    // An ordinary error is shown over the page, which then closes. The rate limit dialog opens
    // only after the page has closed.
    const isLimited = error instanceof AntiAbuseException
    // A video's `MediaError` is not an `Error`, so it gets the general text.
    const message = error instanceof Error ? errorMessageOf(error) : t.errorOccurred
    if (!isLimited) await showSimpleDialog({ type: 'error', content: message })
    close()
    if (isLimited) await showRateLimitedDialog(error.channel)
  })
  useEffect(() => {
    if (failure !== undefined) void showFailure(failure)
  }, [failure])

  return (
    <div className="relative h-full overflow-hidden bg-black text-white">
      {ad ? (
        <AdPlayer ad={ad} context={context} onWaiting={setWaiting} onStarted={() => setStarted(true)} onFailed={fail} />
      ) : (
        <AdPlayerControls onClose={() => close()} />
      )}
      {isWaiting && (
        <div role="status" className="pointer-events-none absolute inset-0 grid place-items-center">
          <p className="flex flex-col items-center gap-12 rounded-20 bg-black/60 px-24 py-16">
            <MediumPulseLoadingIndicator />
            {t.loadingAd}
          </p>
        </div>
      )}
    </div>
  )
}
