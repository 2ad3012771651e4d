/*
 * Restores the scroll offset of the home from the shared view state and saves it as the page
 * moves. `isReturning` separates the two phases: while it is true, `follow` scrolls whenever the
 * content changes its size and `save` writes nothing. Reaching the place or an input by the user
 * ends the return until the effect runs again.
 */
import { useLayoutEffect, type RefObject } from 'react'

import { homeViewStateProvider, updateScrollOffset } from './home-view-state'

const TAKING_OVER = ['touchstart', 'pointerdown', 'wheel', 'keydown']

/** Returns to where the page was left, following its sections while they fill, until the person moves it. */
export function useScrollPlace(scroller: RefObject<HTMLElement | null>, content: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element || !content.current) return
    const place = homeViewStateProvider.getState().scrollOffset
    let isReturning = place > 0
    const stop = () => {
      isReturning = false
    }
    // With a saved place of 900 and content that allows only 400, the browser stops at 400, and
    // the next growth of the content tries again.
    const follow = () => {
      if (!isReturning) return
      element.scrollTo({ top: place, behavior: 'instant' })
      // The tolerance of one pixel allows for a `scrollTop` that is rounded or fractional.
      if (element.scrollTop >= place - 1) stop()
    }
    // Without the check, the 400 reached on the way would replace the saved 900.
    const save = () => {
      if (!isReturning) updateScrollOffset(element.scrollTop)
    }
    const observer = new ResizeObserver(follow)
    observer.observe(content.current)
    follow()
    element.addEventListener('scroll', save, { passive: true })
    for (const event of TAKING_OVER) element.addEventListener(event, stop, { passive: true })
    return () => {
      observer.disconnect()
      element.removeEventListener('scroll', save)
      for (const event of TAKING_OVER) element.removeEventListener(event, stop)
    }
  }, [scroller, content])
}
