/*
 * Shows one reading from processing to result. `useReading` supplies the current state and starts
 * pending work; the page then looks for a text in the app's language and requests a translation if
 * the loaded reading has none. Failure, loading, the choice of another language and the result are
 * separate blocks, and a failure hides the loading indicator and the result.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { getLocalizedTextOrDefault, useLocale, useTexts } from '#/l10n'
import type { GoonghapModel } from '#/models/goonghap'
import { usePageTitle } from '#/navigation'
import logo from '#/ui/art/logo-wordmark-light.svg'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { EveningSky } from '../EveningSky'
import { FailedReading } from '../FailedReading'
import { GoonghapCard } from '../pair/GoonghapCard'
import { useReading } from '../use-reading'
import { useReadingCapture } from '../use-reading-capture'
import { GoonghapResultContent } from './GoonghapResultContent'
import { resultIn, translationProvider } from './languages'
import { Untranslated } from './Untranslated'

/** Shows a loading indicator until the reading is processed. */
export function GoonghapResultPage({ goonghap }: { goonghap: GoonghapModel }) {
  const t = useTexts()
  const locale = useLocale()
  usePageTitle(getLocalizedTextOrDefault(goonghap.artist.name))
  // `reading` is the `goonghap` passed in until the fetch succeeds; `isLoaded` tells the two
  // apart.
  const { reading, isLoaded, failure } = useReading(goonghap)
  const { all, head, save, share } = useReadingCapture(reading.artist, 'goonghap')
  /** Chosen by the user if there is no result in the app's language. */
  const [otherLanguage, setOtherLanguage] = useState('')
  // Accepts only the app's language. The fallbacks of `anyResult` would hide that a translation is
  // needed.
  const own = resultIn(reading, locale)
  const result = own ?? reading.localizedResults?.[otherLanguage]
  const isCompleted = reading.status === 'completed'
  // Waits for `isLoaded`, because the data passed in may lack texts that the server already has.
  const isUntranslated = isCompleted && isLoaded && !own
  // The returned data is not used. The query ends by reloading the reading that `useReading`
  // observes, so a new translation arrives as `own` and then takes precedence over
  // `otherLanguage`.
  const translation = useQuery({ ...translationProvider(reading, locale), enabled: isUntranslated })
  // A completed reading with a text in the app's language shows at once, even before the fetch. A
  // reading with status "error" counts as loading too: `failure` hides the indicator, and during a
  // retry, when `failure` is undefined, it appears.
  const isLoading = !isCompleted || (!own && (!isLoaded || translation.isFetching))

  return (
    <EveningSky ref={all}>
      {/* Captured alone, the head needs a background of its own. */}
      <div
        ref={head}
        className="grid gap-20 data-captured:bg-linear-to-b data-captured:from-primary/70 data-captured:to-secondary/70 data-captured:p-16"
      >
        <img src={logo} alt="Quorvi" className="mx-auto h-28" />
        <GoonghapCard {...reading} />
      </div>
      {failure && <FailedReading artist={reading.artist} {...failure} />}
      {isLoading && !failure && (
        <div className="grid justify-items-center gap-12 pt-56">
          <MediumPulseLoadingIndicator />
          {t.loading}
        </div>
      )}
      {isUntranslated && !translation.isFetching && (
        <div className="grid gap-8 captured:hidden">
          <Untranslated reading={reading} onRetry={() => void translation.refetch()} onChosen={setOtherLanguage} />
        </div>
      )}
      {isCompleted && result && !failure && (
        <GoonghapResultContent reading={reading} result={result} isComplete={isLoaded}>
          <ShareSection onSave={save} onShare={share} />
        </GoonghapResultContent>
      )}
    </EveningSky>
  )
}
