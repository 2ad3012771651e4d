import { useLayoutEffect, useRef, useState, type RefObject } from 'react'

import { LazyComponent } from './LazyComponent'
import type { PageEntry } from './page'
import { beginAtHead } from './PageStack'
import { restoreScroll } from './scroll-restoration'
import { markAppeared } from './stray-taps'

/** A page as it is shown once: whoever comes back to it sees it made anew. */
interface Showing {
  readonly id: number
  readonly page: PageEntry
}

/**
 * Shows the top page of the drawer or of the sign-up; the pages below it are not mounted. A later page fades in over the
 * one before, which is removed once it is covered.
 */
export function TopPage({ page, isLeft }: { page: PageEntry; isLeft: boolean }) {
  const [showings, setShowings] = useState<readonly Showing[]>([])
  const places = useRef(new Map<string, number>())
  const top = showings.at(-1)
  // Of those that are there the lowest covers the screen: quick steps leave it under the latest page alone.
  if (page !== top?.page) setShowings([...showings.slice(0, 1), { id: (top?.id ?? 0) + 1, page }])
  return (
    <div className="relative h-full">
      {showings.map((showing) => (
        <ShownPage
          key={showing.id}
          showing={showing}
          isLeft={showing !== top || isLeft}
          places={places}
          onCovering={() => setShowings([showing])}
        />
      ))}
    </div>
  )
}

interface ShownPageProps {
  readonly showing: Showing
  readonly isLeft: boolean
  /** How far down each page was left. */
  readonly places: RefObject<Map<string, number>>
  readonly onCovering: () => void
}

function ShownPage({ showing: { id, page }, isLeft, places, onCovering }: ShownPageProps) {
  const place = useRef<HTMLDivElement>(null)
  const { key, kind, component, args } = page
  useLayoutEffect(() => {
    markAppeared(place.current)
    // The button that led here goes with its page.
    const { activeElement } = document
    if (activeElement === document.body || activeElement?.closest('[inert]')) beginAtHead(place.current)
    const scroller = place.current?.firstElementChild
    const known = places.current
    return scroller ? restoreScroll(scroller, known.get(key) ?? 0, (offset) => known.set(key, offset)) : undefined
  }, [key, places])
  return (
    <div
      ref={place}
      data-page={kind}
      inert={isLeft}
      aria-hidden={isLeft}
      onAnimationEnd={({ target, currentTarget }) => target === currentTarget && onCovering()}
      className={`absolute inset-0 bg-white ${id > 1 ? 'animate-[appear_500ms_linear]' : ''}`}
    >
      <LazyComponent component={component} args={args} />
    </div>
  )
}
