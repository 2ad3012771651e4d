import { onBackRequest } from '#/platform/runtime'

import { handleDeepLink } from './deep-link'
import { canGoBack, goBack, navigationInfoProvider } from './navigation-info'
import { backFromOverlay, overlaysProvider, topOverlay } from './overlays'
import type { PageEntry } from './page'

/** In milliseconds. */
const THROTTLE = 1_000

/** The time of the last back navigation and the page stack after it. */
let last: { readonly time: number; readonly pages: readonly PageEntry[] } | undefined

/**
 * Goes back at most one page a second, so that a long swipe or repeated taps do not empty the stack. A page that was opened
 * since can be left at once.
 */
export function goBackThrottled(): boolean {
  const time = performance.now()
  const pages = () => navigationInfoProvider.getState().voteNavigationStack
  if (last && time - last.time < THROTTLE && last.pages === pages()) return true
  if (!goBack()) return false
  last = { time, pages: pages() }
  return true
}

/** False while another screen replaces the pages, such as the splash or an error. */
let isEnabled = false

/** The one back navigation: closes the top overlay, else leaves the page. Returns whether it did something. */
export const back = (): boolean => isEnabled && (backFromOverlay() || goBackThrottled())

/** The system's back button exits the app only from the novel portal. Elsewhere it does nothing on the first page. */
const systemBack = () => back() || (isEnabled && navigationInfoProvider.getState().portalType !== 'novel')

/** Whether an overlay or a second page is open, which may hold unfinished work. */
export const canGoBackOrClose = (): boolean =>
  topOverlay() !== undefined || canGoBack(navigationInfoProvider.getState())

/** In a browser the hash is a deep link: "#vote/detail/3". It is removed, so that a reload does not open it again. */
export function openLinkInHash(): void {
  const link = location.hash.slice(1)
  if (!link) return
  history.replaceState(history.state, '', location.pathname + location.search)
  handleDeepLink(link)
}

/** Call it when the pages are shown. Returns a function that disables back navigation again. */
export function enableBack(): () => void {
  isEnabled = true
  return () => {
    isEnabled = false
  }
}

/**
 * Maps the browser's back button to `back`. While there is something to go back to, the history has one extra entry. On the
 * first page that entry is removed, so that the button leaves the app.
 */
function listenToBrowser(): void {
  // Distinguishes our entry from one of before a reload. That one may be on its way out, and a second step would leave the app.
  const startId = performance.timeOrigin
  let isRemovingEntry = false
  const syncHistory = () => {
    if (isRemovingEntry) return
    const hasEntry = history.state?.back === startId
    if (canGoBackOrClose() && !hasEntry) history.pushState({ back: startId }, '')
    if (canGoBackOrClose() || !hasEntry) return
    isRemovingEntry = true
    history.back()
  }
  const onPop = () => {
    if (isRemovingEntry) isRemovingEntry = false
    // A deep link that was typed into the address bar.
    else if (location.hash) openLinkInHash()
    else back()
    syncHistory()
  }
  window.addEventListener('popstate', onPop)
  navigationInfoProvider.subscribe(syncHistory)
  overlaysProvider.subscribe(syncHistory)
  syncHistory()
}

/** Maps the system's back button, the browser's one and Escape to `back`. */
export function listenToBack(): void {
  onBackRequest(systemBack)
  listenToBrowser()
  // On the window, so that an open menu can handle Escape and stop the event.
  window.addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.defaultPrevented) return
    // Otherwise the browser would close the next overlay too.
    event.preventDefault()
    back()
  })
}
