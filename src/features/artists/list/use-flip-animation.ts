import { useLayoutEffect, useRef } from 'react'

import { afterFrame } from '#/core/after-frame'
import { markAppeared } from '#/navigation'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

/** In CSS pixels: a tap still hits a row that has moved less. */
const SLIGHT_MOVE = 10

/** The list places each row in an element of its own, which does not take part in the animation. */
const topOf = (row: HTMLElement) => row.parentElement!.getBoundingClientRect().top

/**
 * FLIP animation: a row glides to its new place when `order` changes, but not when rows are loaded. A tap on it does not
 * count until the user has seen it there.
 */
export function useFlipAnimation(order: unknown) {
  const row = useRef<HTMLDivElement>(null)
  const before = useRef<number>(undefined)
  useLayoutEffect(() => {
    const element = row.current!
    const previous = before.current
    if (previous !== undefined) {
      const moved = previous - topOf(element)
      if (moved !== 0 && !prefersReducedMotion()) {
        // A longer way would be too fast to see.
        const start = Math.max(-innerHeight, Math.min(innerHeight, moved))
        element.animate({ transform: [`translateY(${start}px)`, 'none'] }, { duration: 300, easing: 'ease-out' })
      }
      // Until then the list measures its rows and scrolls to keep some of them in place.
      afterFrame(() => {
        if (Math.abs(topOf(element) - previous) > SLIGHT_MOVE) markAppeared(element)
      })
    }
    return () => {
      before.current = topOf(element)
    }
  }, [order])
  return row
}
