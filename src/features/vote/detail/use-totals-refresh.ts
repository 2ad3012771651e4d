import { useEffect, useSyncExternalStore, type RefObject } from 'react'

import { now } from '#/core/date-time'
import type { VotePortal } from '#/models/vote'
import { usePageIsOnTop } from '#/navigation'
import { onLifecycle } from '#/platform/runtime'

import { refreshTotals } from '../candidate/vote-totals'

const SECOND = 1000
/** Who scrolls on for longer still gets new totals. */
const MAX_SCROLL_TIME = 8 * SECOND
const SCROLL_PAUSE = 150

const isInForeground = () => document.visibilityState === 'visible'

interface TotalsRefresh {
  readonly voteId: number
  readonly portal: VotePortal
  /** The totals of a vote that does not run change rarely. */
  readonly isRunning: boolean
  /** While a picture of the page is taken. */
  readonly isPaused: boolean
  readonly scroller: RefObject<HTMLElement | null>
}

/** Reads new totals every second while somebody looks at them, and not under a scrolling finger. Answers whether they do. */
export function useTotalsRefresh({ voteId, portal, isRunning, isPaused, scroller }: TotalsRefresh): boolean {
  const isOnTop = usePageIsOnTop()
  const isWatched = useSyncExternalStore(onLifecycle, isInForeground) && isOnTop && !isPaused

  useEffect(() => {
    if (!isWatched) return
    const page = scroller.current
    let isRefreshing = false
    let scrollingSince: number | undefined
    let scrollEnd: ReturnType<typeof setTimeout> | undefined

    const refresh = async () => {
      if (isRefreshing) return
      isRefreshing = true
      await refreshTotals(voteId, portal)
      isRefreshing = false
    }
    const tick = () => {
      if (scrollingSince !== undefined && now().micros / 1000 - scrollingSince <= MAX_SCROLL_TIME) return
      void refresh()
    }
    const scroll = () => {
      scrollingSince ??= now().micros / 1000
      clearTimeout(scrollEnd)
      scrollEnd = setTimeout(() => {
        scrollingSince = undefined
        void refresh()
      }, SCROLL_PAUSE)
    }
    const timer = setInterval(tick, isRunning ? SECOND : 5 * SECOND)
    page?.addEventListener('scroll', scroll, { passive: true })
    return () => {
      clearInterval(timer)
      clearTimeout(scrollEnd)
      page?.removeEventListener('scroll', scroll)
    }
  }, [voteId, portal, isRunning, isWatched, scroller])
  return isWatched
}
