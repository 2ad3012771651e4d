/*
 * Lays the pages side by side in a horizontal scroller and treats the scroll position as the
 * source of the selection. A tap on a tab only scrolls; the scroll event then mounts the pages in
 * view and reports the nearest one through `onSelected`. Swipes take the same path, so both end in
 * the same state. The parent owns `selected` and must pass it back.
 */
import { Tabs } from '@base-ui/react/tabs'
import { useEffect, useLayoutEffect, useRef, useState, type ReactNode, type UIEvent } from 'react'

import { scrollBehavior } from '#/ui/motion/prefers-reduced-motion'

/**
 * The `id` has to be unique among the tabs, as it serves as key, as tab value and as the entry in
 * `seen`.
 */
export interface PagerTab {
  readonly id: string
  readonly label: ReactNode
  readonly page: ReactNode
}

interface TabPagerProps {
  readonly tabs: readonly PagerTab[]
  readonly selected: string
  readonly onSelected: (id: string) => void
  /** Whether a tap may open a tab. */
  readonly mayOpen: (id: string) => boolean
}

/** Tabs with pages that the user can also swipe. A page is mounted when it is first seen, and stays mounted. */
export function TabPager({ tabs, selected, onSelected, mayOpen }: TabPagerProps) {
  const names = useRef<HTMLDivElement>(null)
  const pages = useRef<HTMLDivElement>(null)
  const [seen, setSeen] = useState<ReadonlySet<string>>(() => new Set([selected]))
  const selectedIndex = tabs.findIndex(({ id }) => id === selected)

  // Jumps instead of gliding. A smooth scroll from the first to the fourth page would pass the two
  // between them, and `handleScroll` would mount and select these on the way.
  const show = (index: number) => {
    const element = pages.current
    element?.scrollTo({ left: index * element.clientWidth, behavior: 'instant' })
  }
  // Keeps the index of the first render, because the position is set only once. The layout effect
  // runs before the browser paints, so the first page does not flash up when another is selected.
  const first = useRef(selectedIndex)
  useLayoutEffect(() => show(first.current), [])
  // Brings the name of the selected tab into view, as the row of names may be wider than the
  // screen.
  useEffect(() => {
    names.current?.children[selectedIndex]?.scrollIntoView({
      inline: 'center',
      block: 'nearest',
      behavior: scrollBehavior(),
    })
  }, [selectedIndex])

  function handleScroll({ currentTarget: { scrollLeft, clientWidth } }: UIEvent<HTMLElement>) {
    // A hidden page has no width. Its scroll position says nothing about the selected tab.
    if (clientWidth === 0) return
    // With a width of 400 and a `scrollLeft` of 620, the position is 1.55: pages 1 and 2 are in
    // view and 2 is the nearest. At 500 it is 1.25 and the nearest is 1.
    const position = scrollLeft / clientWidth
    // An index outside the tabs, as when the scroller bounces past an end, yields nothing.
    const inView = [Math.floor(position), Math.ceil(position)].flatMap((index) => tabs[index]?.id ?? [])
    // Scroll events come in quick succession. Without this test each would store a new set and
    // render again.
    if (!inView.every((id) => seen.has(id))) setSeen(new Set([...seen, ...inView]))
    const nearest = tabs[Math.round(position)]
    if (nearest && nearest.id !== selected) onSelected(nearest.id)
  }

  return (
    <Tabs.Root
      value={selected}
      onValueChange={(id: string) => mayOpen(id) && show(tabs.findIndex((tab) => tab.id === id))}
      className="flex h-full flex-col"
    >
      <Tabs.List ref={names} className="flex shrink-0 overflow-x-auto border-b border-grey-200 px-4 no-scrollbar">
        {tabs.map(({ id, label }) => (
          <Tabs.Tab
            key={id}
            value={id}
            className="relative flex min-h-48 shrink-0 items-center px-12 text-14 text-grey-600 after:absolute after:inset-x-12 after:bottom-0 aria-selected:font-bold aria-selected:text-grey-900 aria-selected:after:h-3 aria-selected:after:bg-black"
          >
            {label}
          </Tabs.Tab>
        ))}
      </Tabs.List>
      <div
        ref={pages}
        onScroll={handleScroll}
        className="flex min-h-0 grow snap-x snap-mandatory overflow-x-auto overscroll-x-contain no-scrollbar"
      >
        {tabs.map(({ id, page }) => (
          <div key={id} role="tabpanel" inert={id !== selected} className="size-full shrink-0 snap-start snap-always">
            {seen.has(id) && page}
          </div>
        ))}
      </div>
    </Tabs.Root>
  )
}
