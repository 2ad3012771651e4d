import { useLayoutEffect, useRef } from 'react'

import { afterFrame } from '#/core/after-frame'

import { focusTop, isFocusLost } from './focus'
import { LazyComponent } from './LazyComponent'
import type { PageEntry } from './page'
import { PageContext } from './page-hooks'
import { markAppeared } from './stray-taps'

/** Focuses the top of a new page, and the last pressed button of a page that the user returns to. */
function usePageFocus(onTop: boolean, isFirst: boolean) {
  const place = useRef<HTMLDivElement>(null)
  const pressedButton = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const page = place.current
    if (!onTop) return
    markAppeared(page)
    const button = pressedButton.current
    // A focus before the first frame would lay out the page twice, and its lists have not restored their scroll position.
    if (button) afterFrame(() => button.focus({ preventScroll: true }))
    // The first page leaves the focus on the tab that has opened it. A link in the page of another portal is gone.
    else if (!isFirst || isFocusLost()) focusTop(page)
    return () => {
      const pressed = document.activeElement?.closest('button')
      pressedButton.current = pressed && page?.contains(pressed) ? pressed : null
    }
  }, [onTop, isFirst])
  return place
}

interface PageStackProps {
  readonly pages: readonly PageEntry[]
  /** The next page is loading. Taps are ignored, because a second one would open it twice. */
  readonly isLeft: boolean
}

/**
 * All pages of the stack stay mounted and keep their scroll position. Hidden pages have `display: none`, because the
 * animations of merely invisible ones would keep the processor busy.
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
