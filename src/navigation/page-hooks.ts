import { createContext, use, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'

import { onResume } from '#/platform/runtime'

import { leavePage, navigationInfoProvider, replacePage, setPageTitle, topPage } from './navigation-info'
import { useHasNoOverlay } from './OverlayHost'
import type { PageEntry } from './page'

/** The key of the surrounding page. Null in overlays. */
export const PageContext = createContext<string | null>(null)

/** Returns a function that replaces the calling page. */
export function useReplacePage(): (page: PageEntry) => void {
  const key = use(PageContext)
  return (page) => {
    if (key !== null) replacePage(key, page)
  }
}

/** Returns a function that removes the calling page, but no page that the user has opened above it since. */
export function useLeavePage(): () => void {
  const key = use(PageContext)
  return () => {
    if (key !== null) leavePage(key)
  }
}

/** Whether the page is visible: on top of its stack, without a full-screen overlay. Hidden pages must not poll. */
export function usePageIsOnTop(): boolean {
  const key = use(PageContext)
  const hasNoOverlay = useHasNoOverlay()
  const onTop = navigationInfoProvider((state) => key === null || topPage(state).key === key)
  return hasNoOverlay && onTop
}

/** For callbacks after a request: returns a function that tells whether the page is still visible. */
export function useIsStillVisible(): () => boolean {
  const onTop = usePageIsOnTop()
  const isVisible = useRef(onTop)
  useEffect(() => {
    isVisible.current = onTop
    return () => void (isVisible.current = false)
  }, [onTop])
  return () => isVisible.current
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

/** Runs when the user returns to the page, from another page or from another app. Not when it is first shown. */
export function useOnReturn(onReturn: () => void): void {
  const onTop = usePageIsOnTop()
  const seen = useRef(onTop)
  const notify = useEffectEvent(onReturn)
  useEffect(() => {
    const wasOnTop = seen.current
    seen.current = onTop
    if (!onTop) return
    if (!wasOnTop) notify()
    return onResume(() => notify())
  }, [onTop])
}
