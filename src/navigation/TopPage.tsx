import { useLayoutEffect, useRef, useState, type RefObject } from 'react'

import { focusTop } from './focus'
import { LazyComponent } from './LazyComponent'
import type { PageEntry } from './page'
import { restoreScroll } from './scroll-restoration'
import { markAppeared } from './stray-taps'

/** One mount of a page. Returning to the page mounts it again. */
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
  const scrollOffsets = useRef(new Map<string, number>())
  const top = showings.at(-1)
  // Keeps the lowest page, which covers the screen, below the latest one, however fast the user navigates.
  if (page !== top?.page) setShowings([...showings.slice(0, 1), { id: (top?.id ?? 0) + 1, page }])
  return (
    <div className="relative h-full">
      {showings.map((showing) => (
        <ShownPage
          key={showing.id}
          showing={showing}
          isLeft={showing !== top || isLeft}
          scrollOffsets={scrollOffsets}
          onCovered={() => setShowings([showing])}
        />
      ))}
    </div>
  )
}

interface ShownPageProps {
  readonly showing: Showing
  readonly isLeft: boolean
  /** The scroll position of each page by its key. */
  readonly scrollOffsets: RefObject<Map<string, number>>
  readonly onCovered: () => void
}

function ShownPage({ showing: { id, page }, isLeft, scrollOffsets, onCovered }: ShownPageProps) {
  const place = useRef<HTMLDivElement>(null)
  const { key, kind, component, args } = page
  useLayoutEffect(() => {
    markAppeared(place.current)
    // The button that was pressed is unmounted with its page, so the focus needs a new place.
    const { activeElement } = document
    if (activeElement === document.body || activeElement?.closest('[inert]')) focusTop(place.current)
    const scroller = place.current?.firstElementChild
    const offsets = scrollOffsets.current
    return scroller ? restoreScroll(scroller, offsets.get(key) ?? 0, (offset) => offsets.set(key, offset)) : undefined
  }, [key, scrollOffsets])
  return (
    <div
      ref={place}
      data-page={kind}
      inert={isLeft}
      aria-hidden={isLeft}
      onAnimationEnd={({ target, currentTarget }) => target === currentTarget && onCovered()}
      className={`absolute inset-0 bg-white ${id > 1 ? 'animate-[appear_500ms_linear]' : ''}`}
    >
      <LazyComponent component={component} args={args} />
    </div>
  )
}
