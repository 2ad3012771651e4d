import { createContext, use, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'

import { onResume } from '#/platform/runtime'

import { Loaded } from './Loaded'
import {
  leavePage,
  navigationInfoProvider,
  replacePage,
  setMyPageTitle,
  setNavigationVisibility,
  type PageChrome,
} from './navigation-info'
import { useIsUncovered } from './OverlayHost'
import type { PageEntry } from './page'

const PageContext = createContext<string | null>(null)

/** Before the first frame a focus would have the page laid out twice, and its lists have not found their place again. */
const afterFirstFrame = (focus: () => void) => requestAnimationFrame(() => setTimeout(focus))

/** Puts whoever uses keys or a screen reader at the head of the page, unless the page has chosen a place itself. */
const beginAtHead = (page: HTMLElement | null) =>
  afterFirstFrame(() => {
    if (!page?.contains(document.activeElement)) page?.closest('main')?.focus({ preventScroll: true })
  })

/** A page that lies on another begins at its head; one that is seen again goes on at the button that led away. */
function usePageFocus(onTop: boolean, isFirst: boolean) {
  const place = useRef<HTMLDivElement>(null)
  const wayOut = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const page = place.current
    if (!onTop) return
    const button = wayOut.current
    if (button) afterFirstFrame(() => button.focus({ preventScroll: true }))
    else if (!isFirst) beginAtHead(page)
    return () => {
      const pressed = document.activeElement?.closest('button')
      wayOut.current = pressed && page?.contains(pressed) ? pressed : null
    }
  }, [onTop, isFirst])
  return place
}

/**
 * Every page of the stack stays as it is, with its place in the list; only the top one is seen. The others are not laid
 * out at all: merely invisible, their animations would keep the phone busy.
 */
export function PageStack({ pages }: { pages: readonly PageEntry[] }) {
  return pages.map((page, index) => (
    <PageContext key={page.key} value={page.key}>
      <StackedPage page={page} onTop={index === pages.length - 1} isFirst={index === 0} />
    </PageContext>
  ))
}

function StackedPage({ page, onTop, isFirst }: { page: PageEntry; onTop: boolean; isFirst: boolean }) {
  const place = usePageFocus(onTop, isFirst)
  return (
    <div ref={place} data-page={page.kind} inert={!onTop} className={`absolute inset-0 ${onTop ? '' : 'hidden'}`}>
      <Loaded component={page.component} args={page.args} />
    </div>
  )
}

/** The drawer and the sign-up show the top page alone; a new one fades in. */
export function TopPage({ pages }: { pages: readonly PageEntry[] }) {
  const page = pages.at(-1)
  const place = useRef<HTMLDivElement>(null)
  const key = page?.key
  useLayoutEffect(() => {
    // The button that led here has gone with its page.
    if (key !== undefined && document.activeElement === document.body) beginAtHead(place.current)
  }, [key])
  if (!page) return null
  return (
    <div
      ref={place}
      key={page.key}
      data-page={page.kind}
      className="h-full transition-opacity duration-500 starting:opacity-0"
    >
      <Loaded component={page.component} args={page.args} />
    </div>
  )
}

/** Lets a page give its place to another one. */
export function useReplacePage(): (page: PageEntry) => void {
  const key = use(PageContext)
  return (page) => {
    if (key !== null) replacePage(key, page)
  }
}

/** Lets a page take itself off once something is done there, and nothing that the person has opened over it meanwhile. */
export function useLeavePage(): () => void {
  const key = use(PageContext)
  return () => {
    if (key !== null) leavePage(key)
  }
}

/** Whether no other page lies below this one. */
export function useIsFirstPage(): boolean {
  const key = use(PageContext)
  return navigationInfoProvider(({ voteNavigationStack }) => voteNavigationStack[0]?.key === key)
}

/** Whether this page is the one on top of its stack, with nothing that fills the screen over it: only then it polls. */
export function usePageIsOnTop(): boolean {
  const key = use(PageContext)
  const isUncovered = useIsUncovered()
  const onTop = navigationInfoProvider((state) => key === null || state.voteNavigationStack.at(-1)?.key === key)
  return isUncovered && onTop
}

/** Sets the bars for this page, and again whenever the page comes back into view. */
export function usePageChrome(chrome: PageChrome): void {
  const onTop = usePageIsOnTop()
  const { showBottomNavigation, showPortal, showTopMenu, pageTitle, showMyPoint, topRightMenu } = chrome
  useLayoutEffect(() => {
    if (!onTop) return
    setNavigationVisibility({ showBottomNavigation, showPortal, showTopMenu, pageTitle, showMyPoint, topRightMenu })
  }, [onTop, showBottomNavigation, showPortal, showTopMenu, pageTitle, showMyPoint, topRightMenu])
}

/** The title over a page of the drawer. */
export function useMyPageTitle(title: string): void {
  useLayoutEffect(() => setMyPageTitle(title), [title])
}

/** Runs when the page is seen again: another one lay over it, or the application was away. Not when it is first shown. */
export function useSeenAgain(onSeenAgain: () => void): void {
  const onTop = usePageIsOnTop()
  const seen = useRef(onTop)
  const tell = useEffectEvent(onSeenAgain)
  useEffect(() => {
    const wasOnTop = seen.current
    seen.current = onTop
    if (!onTop) return
    if (!wasOnTop) tell()
    return onResume(() => tell())
  }, [onTop])
}
