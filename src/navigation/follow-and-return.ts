import { handleDeepLink } from './deep-link'
import { navigationInfoProvider } from './navigation-info'
import { closeOverlay, overlaysProvider, setOverlaysHidden } from './overlays'

const pages = () => navigationInfoProvider.getState().voteNavigationStack

/** Follows a link out of what lies over the pages. If it leads to a page, "back" leads here again. */
export function followAndReturn(link: string): void {
  const here = overlaysProvider.getState().entries.flatMap(({ id, open }) => (open ? [id] : []))
  const below = pages().at(-1)
  setOverlaysHidden(here, true)
  handleDeepLink(link, { isDetour: true })
  const page = pages().at(-1)!
  if (page === below) return setOverlaysHidden(here, false)
  const stop = navigationInfoProvider.subscribe(({ voteNavigationStack }) => {
    if (voteNavigationStack.includes(page)) return
    stop()
    if (voteNavigationStack.at(-1) === below) setOverlaysHidden(here, false)
    else for (const id of here) closeOverlay(id)
  })
}
