import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'

import { getLocalizedTextOrDefault, useLocale, useTexts } from '#/l10n'
import type { GoonghapModel } from '#/models/goonghap'
import { Environment } from '#/platform/environment'
import logo from '#/ui/art/logo-wordmark-light.svg'
import { FailedPart, FailedView } from '#/ui/lists/FailedView'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { EveningSky } from '../EveningSky'
import { GoonghapCard } from '../pair/GoonghapCard'
import { startProcessing } from '../processing'
import { ReadingError } from '../ReadingError'
import { goonghapProvider } from '../readings'
import { useReadingChrome } from '../use-reading-chrome'
import { GoonghapResultContent } from './GoonghapResultContent'
import { resultIn, translationProvider } from './languages'

/** What came of a reading. One that is still being worked out appears when it is done. */
export function GoonghapResultPage({ goonghap }: { goonghap: GoonghapModel }) {
  const { id, artist } = goonghap
  useReadingChrome(getLocalizedTextOrDefault(artist.name))
  const { data: reading, isError, isFetching, refetch } = useQuery(goonghapProvider(id))
  useEffect(() => {
    if (reading) startProcessing(reading)
  }, [reading])
  if (!reading && isError && !isFetching) return <FailedView onRetry={() => void refetch()} />
  return <Result reading={reading ?? goonghap} isKnown={Boolean(reading)} />
}

function Result({ reading, isKnown }: { reading: GoonghapModel; isKnown: boolean }) {
  const t = useTexts()
  const locale = useLocale()
  const [content, header] = [useRef<HTMLDivElement>(null), useRef<HTMLDivElement>(null)]
  /** What a picture is being taken of: a saved one shows all, a shared one does not give the result away. */
  const [captured, setCaptured] = useState<'all' | 'header'>()
  const result = resultIn(reading, locale)
  const isCompleted = isKnown && reading.status === 'completed'
  const isUntranslated = isCompleted && !result
  const translation = useQuery({ ...translationProvider(reading.id, locale), enabled: isUntranslated })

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
      {reading.status === 'error' && <ReadingError message={reading.errorMessage} />}
      {(!isKnown || (isUntranslated && translation.isFetching)) && (
        <div className="grid justify-items-center gap-12 pt-56">
          <MediumPulseLoadingIndicator />
          {t.loading}
        </div>
      )}
      {isUntranslated && !translation.isFetching && <FailedPart onRetry={() => void translation.refetch()} />}
      {isCompleted && result && (
        <GoonghapResultContent reading={reading} result={result}>
          {captured !== 'all' && (
            <ShareSection onSave={() => void saveCapturedImageToGallery(capture('all'))} onShare={share} />
          )}
        </GoonghapResultContent>
      )}
    </EveningSky>
  )
}
