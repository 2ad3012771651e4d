import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'

import { getLocalizedTextOrDefault, useLocale, useTexts } from '#/l10n'
import type { GoonghapModel } from '#/models/goonghap'
import { Environment } from '#/platform/environment'
import logo from '#/ui/art/logo-wordmark-light.svg'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { EveningSky } from '../EveningSky'
import { FailedReading } from '../FailedReading'
import { GoonghapCard } from '../pair/GoonghapCard'
import { useReading } from '../use-reading'
import { useReadingChrome } from '../use-reading-chrome'
import { GoonghapResultContent } from './GoonghapResultContent'
import { resultIn, translationProvider } from './languages'
import { Untranslated } from './Untranslated'

/** What came of a reading. One that is still being worked out appears when it is done. */
export function GoonghapResultPage({ goonghap }: { goonghap: GoonghapModel }) {
  const t = useTexts()
  const locale = useLocale()
  useReadingChrome(getLocalizedTextOrDefault(goonghap.artist.name))
  const { reading, isKnown, failure } = useReading(goonghap)
  const [content, header] = [useRef<HTMLDivElement>(null), useRef<HTMLDivElement>(null)]
  /** What a picture is being taken of: a saved one shows all, a shared one does not give the result away. */
  const [captured, setCaptured] = useState<'all' | 'header'>()
  /** In which the person reads a result that is not there in theirs. */
  const [otherLanguage, setOtherLanguage] = useState('')
  const own = resultIn(reading, locale)
  const result = own ?? reading.localizedResults?.[otherLanguage]
  const isCompleted = reading.status === 'completed'
  const isUntranslated = isCompleted && isKnown && !own
  const translation = useQuery({ ...translationProvider(reading, locale), enabled: isUntranslated })
  const isLoading = !isCompleted || (!own && (!isKnown || translation.isFetching))

  const capture = (part: typeof captured) => ({
    boundary: part === 'all' ? content : header,
    onStart() {
      setCaptured(part)
      saveLoading.show()
    },
    onEnd() {
      saveLoading.hide()
      setCaptured(undefined)
    },
  })
  const name = getLocalizedTextOrDefault(reading.artist.name)
  const share = () =>
    void shareCapturedImage({
      ...capture('header'),
      title: t.wantToKnowScore(name),
      linkTitle: name,
      hashtags: t.goonghapHashtags,
      link: `${Environment.appLinkPrefix}/community/goonghap/${reading.artist.id}`,
    })
  return (
    <EveningSky ref={content}>
      <div
        ref={header}
        className={`grid gap-20 ${captured === 'header' ? 'bg-linear-to-b from-primary/70 to-secondary/70 p-16' : ''}`}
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
      {isUntranslated && !translation.isFetching && !captured && (
        <Untranslated reading={reading} onRetry={() => void translation.refetch()} onChosen={setOtherLanguage} />
      )}
      {isCompleted && result && !failure && (
        <GoonghapResultContent reading={reading} result={result} isWhole={isKnown}>
          {captured !== 'all' && (
            <ShareSection onSave={() => void saveCapturedImageToGallery(capture('all'))} onShare={share} />
          )}
        </GoonghapResultContent>
      )}
    </EveningSky>
  )
}
