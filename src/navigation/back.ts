import { onBackRequest } from '#/platform/runtime'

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

/** What every "back" means: first what lies on top, then the page. */
export const back = (): boolean => backFromOverlay() || stepBack()

const canGoBack = () => topOverlay() !== undefined || navigationInfoProvider.getState().voteNavigationStack.length > 1

/**
 * The system's back, Escape and the browser's back all mean `back`. For the browser one history entry stands in front
 * while there is something to go back to; at the root its back leaves the application as everywhere else.
 */
export function listenToBack(): () => void {
  const stopSystem = onBackRequest(back)

  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.defaultPrevented) back()
  }
  const arm = () => {
    if (canGoBack() && history.state?.back !== true) history.pushState({ back: true }, '')
  }
  const onPop = () => {
    back()
    arm()
  }
  document.addEventListener('keydown', onKey)
  window.addEventListener('popstate', onPop)
  const stopPages = navigationInfoProvider.subscribe(arm)
  const stopOverlays = overlaysProvider.subscribe(arm)

  return () => {
    stopSystem()
    stopPages()
    stopOverlays()
    document.removeEventListener('keydown', onKey)
    window.removeEventListener('popstate', onPop)
  }
}
