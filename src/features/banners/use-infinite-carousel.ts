import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type UIEvent } from 'react'

import { usePageIsOnTop } from '#/navigation'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

interface Slide {
  readonly id: number
  /** Milliseconds. */
  readonly duration: number
}

const USUAL_DURATION = 3000

function moveTo(row: HTMLElement, position: number, behavior: ScrollBehavior): void {
  row.scrollTo({ left: position * row.clientWidth, behavior })
}

/**
 * A row of slides as wide as itself, with a copy of the last one before the first and of the first one after the last.
 * It moves on by itself, except under a finger, under the keyboard, where nobody sees it and for who asks for less motion.
 */
export function useInfiniteCarousel(slides: readonly Slide[]) {
  const row = useRef<HTMLDivElement>(null)
  const [shownId, setShownId] = useState(slides[0]?.id)
  const [isHeld, setHeld] = useState(false)
  const isSeen = usePageIsOnTop()
  const count = slides.length
  const place = Math.max(
    0,
    slides.findIndex(({ id }) => id === shownId),
  )
  const ownDuration = slides[place]?.duration ?? 0
  const duration = ownDuration > 0 ? ownDuration : USUAL_DURATION

  // Other slides lay the row anew; the one shown stays in view while it is among them. Those that came while the page
  // was covered, and had no width, are laid when it is seen.
  const ids = slides.map(({ id }) => id).join()
  const showPlace = useEffectEvent(() => row.current && count > 1 && moveTo(row.current, place + 1, 'instant'))
  useLayoutEffect(() => {
    // A page that has just been covered need not be measured while the next one is drawn.
    if (isSeen) showPlace()
  }, [ids, isSeen])

  const moves = !isHeld && isSeen && count > 1 && !prefersReducedMotion()
  useEffect(() => {
    if (!moves) return
    const timer = setInterval(() => {
      if (row.current && !row.current.querySelector(':focus-visible')) moveTo(row.current, place + 2, 'smooth')
    }, duration)
    return () => clearInterval(timer)
  }, [moves, place, duration])

  const onScroll = ({ currentTarget }: UIEvent<HTMLElement>) => {
    // A covered page keeps its place, and need not be measured.
    if (!isSeen) return
    const exact = currentTarget.scrollLeft / currentTarget.clientWidth
    const position = Math.round(exact)
    const index = (position - 1 + count) % count
    setShownId(slides[index]?.id)
    // At rest on a copy, the slide itself takes its place unseen.
    const isAtRest = Math.abs(exact - position) * currentTarget.clientWidth < 1
    if (count > 1 && isAtRest && position !== index + 1) moveTo(currentTarget, index + 1, 'instant')
  }
  const [onHold, onRelease] = [() => setHeld(true), () => setHeld(false)]
  const handlers = { onScroll, onTouchStart: onHold, onTouchEnd: onRelease, onTouchCancel: onRelease }
  return { row, place, handlers }
}
