import { useEffect, useSyncExternalStore, type RefObject } from 'react'

import { now } from '#/core/date-time'
import type { VotePortal } from '#/models/vote'
import { usePageIsOnTop } from '#/navigation'
import { onLifecycle } from '#/platform/runtime'

import { refreshTotals } from '../candidate/vote-totals'

const SECOND = 1000
/** In milliseconds. The refresh pauses during scrolling, but no longer than this. */
const MAX_SCROLL_TIME = 8 * SECOND
/** In milliseconds without a scroll event: the scrolling has ended. */
const SCROLL_PAUSE = 150

const isInForeground = () => document.visibilityState === 'visible'

interface TotalsRefresh {
  readonly voteId: number
  readonly portal: VotePortal
  /** The totals of other votes change rarely. */
  readonly isRunning: boolean
  /** True while an image of the page is captured. */
  readonly isPaused: boolean
  readonly scroller: RefObject<HTMLElement | null>
}

/**
 * Polls the totals while the page is visible, but not while the user scrolls: every second if the vote is running, else
 * every 5 s. Returns whether the page is visible.
 */
export function useTotalsRefresh({ voteId, portal, isRunning, isPaused, scroller }: TotalsRefresh): boolean {
  const isOnTop = usePageIsOnTop()
  const isVisible = useSyncExternalStore(onLifecycle, isInForeground) && isOnTop && !isPaused

  useEffect(() => {
    if (!isVisible) return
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
  }, [voteId, portal, isRunning, isVisible, scroller])
  return isVisible
}
