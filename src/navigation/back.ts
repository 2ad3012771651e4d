import { onBackRequest } from '#/platform/runtime'

import { handleDeepLink } from './deep-link'
import { canGoBack, goBack, navigationInfoProvider } from './navigation-info'
import { backFromOverlay, overlaysProvider, topOverlay } from './overlays'
import type { PageEntry } from './page'

const pause = 1_000

/** When the last step was taken, and what it led to. */
let last: { readonly time: number; readonly pages: readonly PageEntry[] } | undefined

/**
 * A swipe or the system's back takes off one page a second at most, so that a long swipe or an impatient thumb does not
 * empty the stack. Whatever was opened since can be left at once.
 */
export function goBackThrottled(): boolean {
  const time = performance.now()
  const pages = () => navigationInfoProvider.getState().voteNavigationStack
  if (last && time - last.time < pause && last.pages === pages()) return true
  if (!goBack()) return false
  last = { time, pages: pages() }
  return true
}

/** Whether the pages are on screen, and not a screen that stands in their place. */
let arePagesShown = false

/** What every "back" means: first what lies on top, then the page. */
export const back = (): boolean => arePagesShown && (backFromOverlay() || goBackThrottled())

/** The phone's back button leaves the application from the novel portal alone; elsewhere it stays on the first page. */
const systemBack = () => back() || (arePagesShown && navigationInfoProvider.getState().portalType !== 'novel')

/** Whether anything is open that somebody may have begun. */
export const canGoBackOrClose = (): boolean =>
  topOverlay() !== undefined || canGoBack(navigationInfoProvider.getState())

/** On the web what follows "#" in the address is a link into the application: "#vote/detail/3". It counts once. */
export function openLinkInHash(): void {
  const link = location.hash.slice(1)
  if (!link) return
  history.replaceState(history.state, '', location.pathname + location.search)
  handleDeepLink(link)
}

/** From now on, until what it answers is called, "back" has pages to lead to. */
export function enableBack(): () => void {
  arePagesShown = true
  return () => {
    arePagesShown = false
  }
}

/**
 * The browser's back means `back` while there is something to go back to: one entry of its history then stands in
 * front. On the first page that entry goes, and the browser's back leaves the application as everywhere else.
 */
function listenToBrowser(): void {
  // An entry of before the page was loaded anew stays: it may be going already, and a second step would leave the page.
  const own = performance.timeOrigin
  let dropping = false
  const align = () => {
    if (dropping) return
    const stands = history.state?.back === own
    if (canGoBackOrClose() && !stands) history.pushState({ back: own }, '')
    if (canGoBackOrClose() || !stands) return
    dropping = true
    history.back()
  }
  const onPop = () => {
    if (dropping) dropping = false
    // A link that somebody wrote into the address of the running application.
    else if (location.hash) openLinkInHash()
    else back()
    align()
  }
  window.addEventListener('popstate', onPop)
  navigationInfoProvider.subscribe(align)
  overlaysProvider.subscribe(align)
  align()
}

/** The system's back, Escape and the browser's back all mean `back`, for as long as the application runs. */
export function listenToBack(): void {
  onBackRequest(systemBack)
  listenToBrowser()
  // On the window, because an open menu keeps its Escape from getting this far.
  window.addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.defaultPrevented) return
    // Else the browser goes on and closes what then lies on top as well.
    event.preventDefault()
    back()
  })
}
