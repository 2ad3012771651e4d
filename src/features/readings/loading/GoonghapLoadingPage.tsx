/*
 * Keeps the user on a countdown while the reading is processed, then replaces itself with the
 * result page. `useReading` supplies the current state of the reading, and a failure takes the
 * place of the countdown. The time shown is fixed and does not measure the progress of the
 * processing. Reaching the end also stores that the user has waited.
 */
import { useEffect, useEffectEvent, useState } from 'react'

import { query } from '#/backend'
import { logger } from '#/core/logger'
import { BannerAdWidget } from '#/features/banner-ads'
import { getLocalizedTextOrDefault, useTexts } from '#/l10n'
import type { GoonghapModel } from '#/models/goonghap'
import { goonghapResultPage, usePageTitle, useReplacePage } from '#/navigation'
import readingPicture from '#/ui/art/reading.svg'

import { EveningSky } from '../EveningSky'
import { FailedReading } from '../FailedReading'
import { GoonghapCard } from '../pair/GoonghapCard'
import { useReading } from '../use-reading'

const SECOND = 1_000
/** In seconds. */
const PREPARING = 3
/**
 * The whole stay is slightly longer than `PREPARING` and `WAIT` together, as the final 0 stays
 * visible for a second.
 */
const WAIT = 30

/** Afterwards the list opens the result without this page. */
const saveHasWaited = (id: string) =>
  query((db) => db.from('goonghap_results').update({ id, is_ads: true }).eq('id', id)).catch((error: unknown) =>
    logger.error('Storing that the user has waited failed', error),
  )

/** The countdown begins after `PREPARING` seconds. Until then `left` is `WAIT`. */
function useCountdown(onEnd: () => void): { readonly left: number; readonly isCounting: boolean } {
  const [passed, setPassed] = useState(0)
  // Calls the `onEnd` of the latest render without being a dependency of the effect. The result
  // page thus receives the reading as last updated, not as it was when the countdown began.
  const end = useEffectEvent(onEnd)
  useEffect(() => {
    const timer = setInterval(() => setPassed((seconds) => seconds + 1), SECOND)
    // Also stops the countdown when a failure replaces it, so a failed reading neither opens the
    // result nor counts as waited for.
    return () => clearInterval(timer)
  }, [])
  // With 3 + 30 seconds, `left` reaches 0 at 33 and this turns true at 34. The second in between
  // lets the bar finish its one-second transition to empty.
  const isOver = passed > PREPARING + WAIT
  useEffect(() => {
    if (isOver) end()
  }, [isOver])
  // At 2 seconds `left` is capped at 30, at 13 it is 20, and after 33 it stays at 0.
  return { left: Math.min(WAIT, Math.max(0, PREPARING + WAIT - passed)), isCounting: passed >= PREPARING }
}

/** Shows a countdown while the reading is processed. If the user leaves, processing continues and the list has the result. */
export function GoonghapLoadingPage({ goonghap }: { goonghap: GoonghapModel }) {
  usePageTitle(getLocalizedTextOrDefault(goonghap.artist.name))
  const { reading, failure } = useReading(goonghap)
  return (
    <EveningSky>
      <GoonghapCard {...reading} />
      {failure ? <FailedReading artist={reading.artist} {...failure} /> : <Countdown reading={reading} />}
    </EveningSky>
  )
}

function Countdown({ reading }: { reading: GoonghapModel }) {
  const t = useTexts()
  const replace = useReplacePage()
  // The update is not awaited, so a slow or failed request does not hold the user back. Replacing
  // the page keeps the back button from returning to a finished countdown.
  const { left, isCounting } = useCountdown(() => {
    void saveHasWaited(reading.id)
    replace(goonghapResultPage({ goonghap: reading }))
  })
  return (
    <>
      <img src={readingPicture} alt="" className="pulse mx-auto my-12 w-160" />
      <div
        role="timer"
        className="relative grid min-h-44 place-items-center overflow-hidden rounded-full bg-white inset-ring-1 inset-ring-primary"
      >
        <span
          aria-hidden
          style={{ width: `${isCounting ? (left / WAIT) * 100 : 100}%` }}
          className="absolute inset-y-0 left-0 bg-secondary transition-[width] duration-1000 ease-linear"
        />
        <span className="relative px-16 py-4 text-center font-semibold tabular-nums">
          {isCounting ? `${t.analyzingGoonghap} (${t.seconds(left)})` : t.preparing}
        </span>
      </div>
      <BannerAdWidget placement="GOONGHAP_LOADING_TOP" className="mt-24" />
      <div className="my-16 text-center">
        <p>{t.waitAMoment}</p>
        <p>{t.analysisContinues}</p>
      </div>
      <BannerAdWidget placement="GOONGHAP_LOADING_BOTTOM" />
    </>
  )
}
