import { handleDeepLink } from './deep-link'
import { navigationInfoProvider } from './navigation-info'
import { closeOverlay, overlaysProvider, setOverlaysHidden } from './overlays'

const pages = () => navigationInfoProvider.getState().voteNavigationStack

/** Follows a link from an overlay. If it opens a page, the overlays are hidden, and back navigation shows them again. */
export function followAndReturn(link: string): void {
  const overlays = overlaysProvider.getState().entries.flatMap(({ id, open }) => (open ? [id] : []))
  const below = pages().at(-1)
  setOverlaysHidden(overlays, true)
  handleDeepLink(link, { isDetour: true })
  const page = pages().at(-1)!
  if (page === below) return setOverlaysHidden(overlays, false)
  const stop = navigationInfoProvider.subscribe(({ voteNavigationStack }) => {
    if (voteNavigationStack.includes(page)) return
    stop()
    if (voteNavigationStack.at(-1) === below) setOverlaysHidden(overlays, false)
    else for (const id of overlays) closeOverlay(id)
  })
}
