import { createContext, Suspense, use, useEffect, useRef, type ReactNode } from 'react'

import { overlaysProvider } from './overlays'
import { navigationInfoProvider, setNavigationVisibility, type PageChrome } from './navigation-info'
import type { PageEntry } from './page'

const PageContext = createContext<string | null>(null)

/** How many full-screen pages lie over the frame. */
const useCovers = () => overlaysProvider(({ entries }) => entries.filter((entry) => entry.covers && entry.open).length)

/** Every page of the stack stays mounted; only the top one is seen. */
export function PageStack({ pages, placeholder }: { pages: readonly PageEntry[]; placeholder?: ReactNode }) {
  return pages.map((entry, index) => {
    const { key, Component, args } = entry
    const onTop = index === pages.length - 1
    return (
      <PageContext key={key} value={key}>
        <div hidden={!onTop} data-page={entry.kind} className="h-full">
          <Suspense fallback={placeholder}>
            <Component {...args} />
          </Suspense>
        </div>
      </PageContext>
    )
  })
}

/** Whether this page is the one on top of the portal's stack, with no full-screen page over it: only then it polls. */
export function usePageIsOnTop(): boolean {
  const key = use(PageContext)
  const onTop = navigationInfoProvider((state) => state.voteNavigationStack.at(-1)?.key === key)
  return useCovers() === 0 && onTop
}

/** Sets the bars for this page, and again whenever the page comes back into view. */
export function usePageChrome(chrome: PageChrome): void {
  const onTop = usePageIsOnTop()
  const { showBottomNavigation, showPortal, showTopMenu, pageTitle, showMyPoint, topRightMenu } = chrome
  useEffect(() => {
    if (!onTop) return
    setNavigationVisibility({ showBottomNavigation, showPortal, showTopMenu, pageTitle, showMyPoint, topRightMenu })
  }, [onTop, showBottomNavigation, showPortal, showTopMenu, pageTitle, showMyPoint, topRightMenu])
}

/** Runs when the page comes back into view after another one lay over it, not when it is first shown. */
export function useUncovered(onUncovered: () => void): void {
  const onTop = usePageIsOnTop()
  const seen = useRef({ onTop, onUncovered })
  useEffect(() => {
    const was = seen.current
    seen.current = { onTop, onUncovered }
    if (onTop && !was.onTop) onUncovered()
  })
}
