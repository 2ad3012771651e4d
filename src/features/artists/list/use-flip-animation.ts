import { useLayoutEffect, useRef } from 'react'

import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

/** The list places each row in an element of its own, whose top tells where the row stands. */
const topOf = (row: HTMLElement) => row.parentElement!.offsetTop

/** Lets a row glide to its new place when `order` changes, and only then: what is merely loaded comes as it is. */
export function useFlipAnimation(order: unknown) {
  const row = useRef<HTMLDivElement>(null)
  const before = useRef<number>(undefined)
  useLayoutEffect(() => {
    const element = row.current!
    const moved = before.current === undefined ? 0 : before.current - topOf(element)
    if (moved !== 0 && !prefersReducedMotion()) {
      // From further away it would only flash by.
      const start = Math.max(-innerHeight, Math.min(innerHeight, moved))
      element.animate({ transform: [`translateY(${start}px)`, 'none'] }, { duration: 300, easing: 'ease-out' })
    }
    return () => {
      before.current = topOf(element)
    }
  }, [order])
  return row
}
