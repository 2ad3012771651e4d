/*
 * A speech bubble that reports when it is on the screen. It keeps no timer and never removes
 * itself: `isLeaving` only fades it out, and the parent must unmount it.
 */
import { useEffect, useRef } from 'react'

interface VoteGapTooltipProps {
  readonly message: string
  readonly isLeaving: boolean
  readonly onSeen: () => void
}

/** Placed between the first two rows, without covering their numbers. */
export function VoteGapTooltip({ message, isLeaving, onSeen }: VoteGapTooltipProps) {
  const bubble = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    // The observer also reports once right after `observe`, so a bubble that is already visible
    // needs no scroll. `onSeen` may run repeatedly: whenever the bubble comes back into view, and
    // after its own identity changes, which reconnects the observer.
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && onSeen())
    observer.observe(bubble.current!)
    return () => observer.disconnect()
  }, [onSeen])
  return (
    <span
      ref={bubble}
      role="status"
      className={`pointer-events-none absolute right-10 bottom-[calc(100%---spacing(2))] z-1 max-w-300 rounded-12 bg-black px-10 py-4 text-10/12 font-semibold text-white shadow-[0_2px_8px_#00000040] transition-[opacity,translate] duration-260 ease-out after:absolute after:top-full after:right-14 after:border-x-6 after:border-t-6 after:border-x-transparent after:border-t-black starting:translate-y-[40%] starting:opacity-0 ${isLeaving ? 'translate-y-[40%] opacity-0' : ''}`}
    >
      {message}
    </span>
  )
}
