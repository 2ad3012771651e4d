import { useLayoutEffect, useRef } from 'react'

import { afterFrame } from '#/core/after-frame'

import { LazyComponent } from './LazyComponent'
import type { PageEntry } from './page'
import { PageContext } from './page-hooks'
import { markAppeared } from './stray-taps'

/** Puts whoever uses keys or a screen reader at the head of the page, unless the page has chosen a place itself. */
export const beginAtHead = (page: HTMLElement | null) =>
  afterFrame(() => {
    if (!page?.contains(document.activeElement)) page?.closest('main')?.focus({ preventScroll: true })
  })

/** A page that lies on another begins at its head; one that is seen again goes on at the button that led away. */
function usePageFocus(onTop: boolean, isFirst: boolean) {
  const place = useRef<HTMLDivElement>(null)
  const wayOut = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const page = place.current
    if (!onTop) return
    markAppeared(page)
    const button = wayOut.current
    // A focus before the first frame would lay out the page twice, and its lists have not restored their scroll position.
    if (button) afterFrame(() => button.focus({ preventScroll: true }))
    else if (!isFirst) beginAtHead(page)
    return () => {
      const pressed = document.activeElement?.closest('button')
      wayOut.current = pressed && page?.contains(pressed) ? pressed : null
    }
  }, [onTop, isFirst])
  return place
}

interface PageStackProps {
  readonly pages: readonly PageEntry[]
  /** The next page is about to come: a second tap would lead to it twice. */
  readonly isLeft: boolean
}

/**
 * Every page of the stack stays as it is, with its place in the list; only the top one is seen. The others are not laid
 * out at all: merely invisible, their animations would keep the phone busy.
 */
export function PageStack({ pages, isLeft }: PageStackProps) {
  return pages.map((page, index) => (
    <PageContext key={page.key} value={page.key}>
      <StackedPage page={page} onTop={index === pages.length - 1} isFirst={index === 0} isLeft={isLeft} />
    </PageContext>
  ))
}

interface StackedPageProps {
  readonly page: PageEntry
  readonly onTop: boolean
  readonly isFirst: boolean
  readonly isLeft: boolean
}

function StackedPage({ page, onTop, isFirst, isLeft }: StackedPageProps) {
  const place = usePageFocus(onTop, isFirst)
  return (
    <div
      ref={place}
      data-page={page.kind}
      inert={!onTop}
      className={`absolute inset-0 ${onTop ? '' : 'hidden'} ${isLeft ? 'pointer-events-none' : ''}`}
    >
      <LazyComponent component={page.component} args={page.args} />
    </div>
  )
}
