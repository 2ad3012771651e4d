import { useTexts } from '#/l10n'
import { Loaded, StandInsContext, type Navigation } from '#/navigation'
import { onDemand } from '#/navigation/on-demand'
import { ResetIcon } from '#/ui/icons'
import { AreaSelector } from '#/ui/selectors/AreaSelector'

import { standIns } from './stand-ins'

const communityActions = onDemand(() =>
  import('#/features/community/bar/CommunityActions').then((module) => module.CommunityActions),
)

/** All that there is room for in the bar. */
const Retry = ({ retry }: { retry: () => void }) => (
  <button
    type="button"
    aria-label={useTexts().retry}
    onClick={retry}
    className="press -mr-16 grid size-44 place-items-center"
  >
    <ResetIcon className="size-24" />
  </button>
)

const standInsOfBar = { ...standIns, waiting: null, FailedPage: Retry }

/** What the page on top offers at the right of its bar. */
export function TopRight({ navigation }: { navigation: Navigation }) {
  const { topRightMenu, portalType, voteNavigationStack } = navigation
  const page = voteNavigationStack.at(-1)?.kind
  const listsVotes = portalType === 'vote' && (page === 'VoteHomePage' || page === 'VoteListPage')
  if (topRightMenu === 'none') return null
  if (topRightMenu === 'common') return listsVotes && <AreaSelector />
  return (
    <StandInsContext value={standInsOfBar}>
      <Loaded key={topRightMenu} component={communityActions} args={{ menu: topRightMenu }} />
    </StandInsContext>
  )
}
