import { LazyComponent, type Navigation } from '#/navigation'

import { areaSelector, communityActions } from './top-menu-items'

/** What the page on top offers at the right of its bar. */
export function TopRight({ navigation }: { navigation: Navigation }) {
  const { topRightMenu, portalType, voteNavigationStack } = navigation
  const page = voteNavigationStack.at(-1)?.kind
  const listsVotes = portalType === 'vote' && (page === 'VoteHomePage' || page === 'VoteListPage')
  if (topRightMenu === 'none') return null
  if (topRightMenu === 'common') return listsVotes && <LazyComponent component={areaSelector} args={{}} />
  return <LazyComponent key={topRightMenu} component={communityActions} args={{ menu: topRightMenu }} />
}
