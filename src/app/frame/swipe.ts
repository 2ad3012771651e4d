import { useEffect, type RefObject } from 'react'

/** In CSS pixels: the distance between two touch events that makes a swipe deliberate. */
const MIN_DISTANCE = 20

/** Whether the touch began in a list or carousel that scrolls horizontally and needs the swipe itself. */
const isInHorizontalScroller = (start: EventTarget | null, end: HTMLElement): boolean => {
  for (let element = start as Element | null; element && element !== end; element = element.parentElement) {
    if (element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return true
  }
  return false
}

/** Calls `onSwipe` for each fast touch move to the right, so a single swipe may call it several times. */
export function useSwipeRight(area: RefObject<HTMLElement | null>, onSwipe: (() => unknown) | undefined): void {
  useEffect(() => {
    const element = area.current
    if (!element || !onSwipe) return
    let last: Touch | undefined
    const onStart = ({ touches, target }: TouchEvent) => {
      last = touches.length === 1 && !isInHorizontalScroller(target, element) ? touches[0] : undefined
    }
    const onMove = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (!last || !touch || event.defaultPrevented) return
      const right = touch.clientX - last.clientX
      const down = Math.abs(touch.clientY - last.clientY)
      last = touch
      if (right > MIN_DISTANCE && right > down) onSwipe()
    }
    element.addEventListener('touchstart', onStart, { passive: true })
    element.addEventListener('touchmove', onMove, { passive: true })
    return () => {
      element.removeEventListener('touchstart', onStart)
      element.removeEventListener('touchmove', onMove)
    }
  }, [area, onSwipe])
}
