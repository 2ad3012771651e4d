import { onBackRequest } from '#/platform/runtime'

import { handleDeepLink } from './deep-link'
import { backFromOverlay, overlaysProvider, topOverlay } from './overlays'
import { goBack, navigationInfoProvider } from './navigation-info'

const pause = 1_000

let lastStep = Number.NEGATIVE_INFINITY

/** A page steps back at most once a second, so that a long swipe or an impatient thumb does not empty the stack. */
export function stepBack(): boolean {
  const time = performance.now()
  if (time - lastStep < pause) return true
  if (!goBack()) return false
  lastStep = time
  return true
}

/** Whether the pages are on screen, and not a screen that stands in their place. */
let arePagesShown = false

/** What every "back" means: first what lies on top, then the page. */
export const back = (): boolean => backFromOverlay() || (arePagesShown && stepBack())

/** The phone's back button leaves the application from the novel portal alone; elsewhere it stays on the first page. */
const systemBack = () => back() || (arePagesShown && navigationInfoProvider.getState().portalType !== 'novel')

const canGoBack = () => topOverlay() !== undefined || navigationInfoProvider.getState().voteNavigationStack.length > 1

/** On the web what follows "#" in the address is a link into the application: "#vote/detail/3". It counts once. */
function followAddress(): void {
  const link = location.hash.slice(1)
  if (!link) return
  history.replaceState(history.state, '', location.pathname + location.search)
  handleDeepLink(link)
}

const waiting: (() => void)[] = []

/** Runs at once, or else as soon as there are pages. */
export function whenPagesAreShown(run: () => void): void {
  if (arePagesShown) run()
  else waiting.push(run)
}

/** From now on, until what it answers is called, there are pages for links and for "back" to lead to. */
export function showPages(): () => void {
  arePagesShown = true
  followAddress()
  for (const run of waiting.splice(0)) run()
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
    if (canGoBack() && !stands) history.pushState({ back: own }, '')
    if (canGoBack() || !stands) return
    dropping = true
    history.back()
  }
  const onPop = () => {
    if (dropping) dropping = false
    // A link that somebody wrote into the address of the running application.
    else if (location.hash && arePagesShown) followAddress()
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
