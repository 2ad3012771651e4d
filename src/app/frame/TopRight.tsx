import { lazy, Suspense } from 'react'

import { Boundary, navigationInfoProvider } from '#/navigation'
import { AreaSelector } from '#/ui/selectors/AreaSelector'

const CommunityActions = lazy(() =>
  import('#/features/community/bar/CommunityActions').then((module) => ({ default: module.CommunityActions })),
)

const Nothing = () => null

/** What the page on top offers at the right of its bar. */
export function TopRight() {
  const { topRightMenu, portalType, voteNavigationStack } = navigationInfoProvider()
  const page = voteNavigationStack.at(-1)?.kind
  const listsVotes = portalType === 'vote' && (page === 'VoteHomePage' || page === 'VoteListPage')
  if (topRightMenu === 'none') return null
  if (topRightMenu === 'common') return listsVotes && <AreaSelector />
  return (
    <Boundary key={topRightMenu} Failed={Nothing}>
      <Suspense>
        <CommunityActions menu={topRightMenu} />
      </Suspense>
    </Boundary>
  )
}
