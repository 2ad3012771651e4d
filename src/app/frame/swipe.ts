import { useEffect, type RefObject } from 'react'

/** How far the finger moves between two reports in a swipe that is meant, in points. */
const swift = 20

/** A list or carousel that runs sideways keeps its swipes to itself. */
const runsSideways = (start: EventTarget | null, end: HTMLElement): boolean => {
  for (let element = start as Element | null; element && element !== end; element = element.parentElement) {
    if (element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return true
  }
  return false
}

/** Calls `onSwipe` for a swift move of the finger to the right, as often as such moves are reported. */
export function useSwipeRight(area: RefObject<HTMLElement | null>, onSwipe: (() => unknown) | undefined): void {
  useEffect(() => {
    const element = area.current
    if (!element || !onSwipe) return
    let last: Touch | undefined
    const onStart = ({ touches, target }: TouchEvent) => {
      last = touches.length === 1 && !runsSideways(target, element) ? touches[0] : undefined
    }
    const onMove = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (!last || !touch || event.defaultPrevented) return
      const right = touch.clientX - last.clientX
      const down = Math.abs(touch.clientY - last.clientY)
      last = touch
      if (right > swift && right > down) onSwipe()
    }
    element.addEventListener('touchstart', onStart, { passive: true })
    element.addEventListener('touchmove', onMove, { passive: true })
    return () => {
      element.removeEventListener('touchstart', onStart)
      element.removeEventListener('touchmove', onMove)
    }
  }, [area, onSwipe])
}
