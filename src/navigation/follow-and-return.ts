import { handleDeepLink } from './deep-link'
import { navigationInfoProvider } from './navigation-info'
import { closeOverlay, overlaysProvider, setAside } from './overlays'

const pages = () => navigationInfoProvider.getState().voteNavigationStack

/** Follows a link out of what lies over the pages. If it leads to a page, "back" leads here again. */
export function followAndReturn(link: string): void {
  const here = overlaysProvider.getState().entries.flatMap(({ id, open }) => (open ? [id] : []))
  const below = pages().at(-1)
  setAside(here, true)
  handleDeepLink(link, { isDetour: true })
  const page = pages().at(-1)!
  if (page === below) return setAside(here, false)
  const stop = navigationInfoProvider.subscribe(({ voteNavigationStack }) => {
    if (voteNavigationStack.includes(page)) return
    stop()
    if (voteNavigationStack.at(-1) === below) setAside(here, false)
    else for (const id of here) closeOverlay(id)
  })
}
