import { Loaded, type Navigation } from '#/navigation'
import { onDemand } from '#/navigation/on-demand'
import { AreaSelector } from '#/ui/selectors/AreaSelector'

const communityActions = onDemand(() =>
  import('#/features/community/bar/CommunityActions').then((module) => module.CommunityActions),
)

/** What the page on top offers at the right of its bar. */
export function TopRight({ navigation }: { navigation: Navigation }) {
  const { topRightMenu, portalType, voteNavigationStack } = navigation
  const page = voteNavigationStack.at(-1)?.kind
  const listsVotes = portalType === 'vote' && (page === 'VoteHomePage' || page === 'VoteListPage')
  if (topRightMenu === 'none') return null
  if (topRightMenu === 'common') return listsVotes && <AreaSelector />
  return <Loaded key={topRightMenu} component={communityActions} args={{ menu: topRightMenu }} />
}
