import { Loaded, type Navigation } from '#/navigation'

import { areaSelector, communityActions } from './bar-parts'

/** What the page on top offers at the right of its bar. */
export function TopRight({ navigation }: { navigation: Navigation }) {
  const { topRightMenu, portalType, voteNavigationStack } = navigation
  const page = voteNavigationStack.at(-1)?.kind
  const listsVotes = portalType === 'vote' && (page === 'VoteHomePage' || page === 'VoteListPage')
  if (topRightMenu === 'none') return null
  if (topRightMenu === 'common') return listsVotes && <Loaded component={areaSelector} args={{}} />
  return <Loaded key={topRightMenu} component={communityActions} args={{ menu: topRightMenu }} />
}
