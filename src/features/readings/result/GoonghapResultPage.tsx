import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'

import { getLocalizedText, getLocalizedTextOrDefault, useLocale, useTexts } from '#/l10n'
import type { GoonghapModel } from '#/models/goonghap'
import { Environment } from '#/platform/environment'
import logo from '#/ui/art/logo-wordmark-light.svg'
import { FailedView } from '#/ui/lists/FailedView'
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
import { requestMissingLanguage, resultIn } from './languages'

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
  const [isCapturing, setCapturing] = useState(false)
  const result = resultIn(reading, locale)
  const isCompleted = isKnown && reading.status === 'completed'
  useEffect(() => {
    if (isCompleted && !result) void requestMissingLanguage(reading.id, locale)
  }, [isCompleted, result, reading.id, locale])

  const take = (isRunning: boolean) => {
    setCapturing(isRunning)
    if (isRunning) saveLoading.show()
    else saveLoading.hide()
  }
  const capture = { onStart: () => take(true), onEnd: () => take(false) }
  const share = () =>
    void shareCapturedImage({
      ...capture,
      boundary: header,
      title: t.wantToKnowScore(getLocalizedText(reading.artist.name)),
      hashtags: t.goonghapHashtags,
      link: `${Environment.appLinkPrefix}/community/goonghap/${reading.artist.id}`,
    })
  return (
    <EveningSky ref={content}>
      <div ref={header} className={`grid gap-20 ${isCapturing ? 'bg-linear-to-b from-primary to-secondary p-16' : ''}`}>
        <img src={logo} alt="Quorvi" className="mx-auto h-28" />
        <GoonghapCard {...reading} />
      </div>
      {reading.status === 'error' && <ReadingError message={reading.errorMessage} />}
      {!isKnown || (isCompleted && !result) ? (
        <div className="grid justify-items-center gap-12 pt-56">
          <MediumPulseLoadingIndicator />
          {t.loading}
        </div>
      ) : null}
      {isCompleted && result && (
        <GoonghapResultContent reading={reading} result={result}>
          {!isCapturing && (
            <ShareSection
              onSave={() => void saveCapturedImageToGallery({ ...capture, boundary: content })}
              onShare={share}
            />
          )}
        </GoonghapResultContent>
      )}
    </EveningSky>
  )
}
