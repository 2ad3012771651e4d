import { navigationInfoProvider } from '#/navigation'
import { AreaSelector } from '#/ui/selectors/AreaSelector'

/** What the page on top offers at the right of its bar. */
export function TopRight() {
  const { topRightMenu, portalType, voteNavigationStack } = navigationInfoProvider()
  const page = voteNavigationStack.at(-1)?.kind
  const listsVotes = portalType === 'vote' && (page === 'HomePage' || page === 'VoteListPage')
  return topRightMenu === 'common' && listsVotes ? <AreaSelector /> : null
}
