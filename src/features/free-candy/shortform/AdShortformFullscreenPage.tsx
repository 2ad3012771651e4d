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

/** How long the user waits for a video to load. */
const TIMEOUT = 20_000

/** One of our own short films, from the moment at which it is asked for. */
export function AdShortformFullscreenPage({ coming, ad }: ShortformAdProps) {
  const t = useTexts()
  const { open, close } = useOverlay()
  const [film, setFilm] = useState<ShortformAd>()
  const [isWaiting, setWaiting] = useState(true)
  const [hasStarted, setStarted] = useState(false)
  const [failure, setFailure] = useState<unknown>()
  const fail = (error: unknown) => setFailure((first: unknown) => first ?? error)

  useEffect(() => {
    coming.then(setFilm, fail)
  }, [coming])

  useEffect(() => {
    void showSystemBars(false)
    return () => void showSystemBars(true)
  }, [])

  useEffect(() => {
    if (hasStarted || !isWaiting) return
    const timer = setTimeout(() => fail(new TimeoutError('The film does not begin')), TIMEOUT)
    return () => clearTimeout(timer)
  }, [hasStarted, isWaiting])

  const tell = useEffectEvent(async (error: unknown) => {
    logger.error('A short film cannot be played', error)
    // Whoever has left need not know, and whatever they have opened since then stays.
    if (!open) return
    const isLimited = error instanceof AntiAbuseException
    const reason = error instanceof Error ? errorMessageOf(error) : t.errorOccurred
    if (!isLimited) await showSimpleDialog({ type: 'error', content: reason })
    close()
    if (isLimited) await showRateLimitedDialog(error.channel)
  })
  useEffect(() => {
    if (failure !== undefined) void tell(failure)
  }, [failure])

  return (
    <div className="relative h-full overflow-hidden bg-black text-white">
      {film ? (
        <AdPlayer film={film} ad={ad} onWaiting={setWaiting} onStarted={() => setStarted(true)} onFailed={fail} />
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
