import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type UIEvent } from 'react'

import { usePageIsOnTop } from '#/navigation'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

interface Slide {
  readonly id: number
  /** In milliseconds. */
  readonly duration: number
}

const DEFAULT_DURATION = 3000

/** Not `clientWidth`, which is rounded: with several slides the error would exceed a pixel. */
const slideWidth = (row: HTMLElement) => row.scrollWidth / row.childElementCount

function moveTo(row: HTMLElement, position: number, behavior: ScrollBehavior): void {
  row.scrollTo({ left: position * slideWidth(row), behavior })
}

/**
 * For a row of slides that are as wide as the row. The caller adds a copy of the last slide before the first one, and of
 * the first slide after the last one. The row advances automatically, except while it is touched, focused by the keyboard
 * or hidden, or if the user prefers reduced motion.
 */
export function useInfiniteCarousel(slides: readonly Slide[]) {
  const row = useRef<HTMLDivElement>(null)
  const [shownId, setShownId] = useState(slides[0]?.id)
  /** The slides among which one is touched. If that one is removed, its touch never ends, but other slides can advance. */
  const [heldIds, setHeldIds] = useState<string>()
  const isVisible = usePageIsOnTop()
  const count = slides.length
  const shownIndex = Math.max(
    0,
    slides.findIndex(({ id }) => id === shownId),
  )
  const ownDuration = slides[shownIndex]?.duration ?? 0
  const duration = ownDuration > 0 ? ownDuration : DEFAULT_DURATION

  // When the slides change, scrolls to the one that was shown, if it still exists. A hidden page has no width and cannot
  // scroll, so it does that when it is visible again.
  const ids = slides.map(({ id }) => id).join()
  const restorePosition = useEffectEvent(
    () => row.current && count > 1 && moveTo(row.current, shownIndex + 1, 'instant'),
  )
  useLayoutEffect(() => {
    // No layout measurement when the page is hidden: at that moment the next page renders.
    if (isVisible) restorePosition()
  }, [ids, isVisible])

  const isAdvancing = heldIds !== ids && isVisible && count > 1 && !prefersReducedMotion()
  useEffect(() => {
    if (!isAdvancing) return
    const timer = setInterval(() => {
      if (row.current && !row.current.querySelector(':focus-visible')) moveTo(row.current, shownIndex + 2, 'smooth')
    }, duration)
    return () => clearInterval(timer)
  }, [isAdvancing, shownIndex, duration])

  const onScroll = ({ currentTarget }: UIEvent<HTMLElement>) => {
    // A hidden page keeps its slide.
    if (!isVisible) return
    const width = slideWidth(currentTarget)
    const exact = currentTarget.scrollLeft / width
    const position = Math.round(exact)
    const index = (position - 1 + count) % count
    setShownId(slides[index]?.id)
    // When the row stops at a copy, it jumps to the original, which looks the same.
    const isAtRest = Math.abs(exact - position) * width < 1
    if (count > 1 && isAtRest && position !== index + 1) moveTo(currentTarget, index + 1, 'instant')
  }
  const [onHold, onRelease] = [() => setHeldIds(ids), () => setHeldIds(undefined)]
  const handlers = { onScroll, onTouchStart: onHold, onTouchEnd: onRelease, onTouchCancel: onRelease }
  return { row, shownIndex, handlers }
}
