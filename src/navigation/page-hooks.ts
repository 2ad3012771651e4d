import { createContext, use, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'

import { onResume } from '#/platform/runtime'

import { leavePage, navigationInfoProvider, replacePage, setPageTitle, topPage } from './navigation-info'
import { useHasNoOverlay } from './OverlayHost'
import type { PageEntry } from './page'

/** The key of the page in which something stands; none in what lies over the pages. */
export const PageContext = createContext<string | null>(null)

/** Lets a page give its place to another one. */
export function useReplacePage(): (page: PageEntry) => void {
  const key = use(PageContext)
  return (page) => {
    if (key !== null) replacePage(key, page)
  }
}

/** Lets a page take itself off once something is done there, and nothing that the person has opened over it meanwhile. */
export function useLeavePage(): () => void {
  const key = use(PageContext)
  return () => {
    if (key !== null) leavePage(key)
  }
}

/** Whether this page is the one on top of its stack, with nothing that fills the screen over it: only then it polls. */
export function usePageIsOnTop(): boolean {
  const key = use(PageContext)
  const isUncovered = useHasNoOverlay()
  const onTop = navigationInfoProvider((state) => key === null || topPage(state).key === key)
  return isUncovered && onTop
}

/** Answers at any time whether this place can still be seen: whoever has gone on is not asked about what they left. */
export function useIsStillVisible(): () => boolean {
  const onTop = usePageIsOnTop()
  const isSeen = useRef(onTop)
  useEffect(() => {
    isSeen.current = onTop
    return () => void (isSeen.current = false)
  }, [onTop])
  return () => isSeen.current
}

/** Sets the title over this page, if it depends on data. The page table holds all others. */
export function usePageTitle(title: string): void {
  const onTop = usePageIsOnTop()
  useLayoutEffect(() => {
    if (!onTop) return
    setPageTitle(title)
    return () => setPageTitle('')
  }, [onTop, title])
}

/** Runs when the page is seen again: another one lay over it, or the application was away. Not when it is first shown. */
export function useOnReturn(onSeenAgain: () => void): void {
  const onTop = usePageIsOnTop()
  const seen = useRef(onTop)
  const tell = useEffectEvent(onSeenAgain)
  useEffect(() => {
    const wasOnTop = seen.current
    seen.current = onTop
    if (!onTop) return
    if (!wasOnTop) tell()
    return onResume(() => tell())
  }, [onTop])
}
