import { queryClient } from '#/backend/query-client'
import { ignoreWhileRunning } from '#/core/ignore-while-running'
import { requireMember, userInfoProvider } from '#/features/account'
import { texts } from '#/l10n'
import type { VoteModel } from '#/models/vote'
import { showSimpleDialog } from '#/ui/dialogs'

import { voteStateOf } from '../vote-state'
import { isPartnerVote, type Ballot } from '../voting/ballot'
import { showVotingDialog } from '../voting/show-voting-dialog'

const cachedProfile = () => queryClient.getQueryData(userInfoProvider().queryKey)

/** Resolves to whether the vote is running, and shows a dialog if it is not. */
async function checkIsOpen(vote: VoteModel): Promise<boolean> {
  const state = voteStateOf(vote)
  if (state !== 'active') {
    await showSimpleDialog({ content: state === 'end' ? texts().voteClosed : texts().voteIsUpcoming })
  }
  return state === 'active'
}

/** Admins, but no other operators, can try out a partner's vote at any time. */
const isTrial = (vote: VoteModel) => cachedProfile()?.isAdmin === true && isPartnerVote(vote)

const once = ignoreWhileRunning()

/** Opens the voting dialog, or a dialog with the reason why the user cannot vote now. Ignores taps while it runs. */
export const startVoting = (ballot: Ballot) =>
  once(async () => {
    if (!(await requireMember())) return
    if (isTrial(ballot.vote) || (await checkIsOpen(ballot.vote))) await showVotingDialog(ballot)
  })

/** For an achievement vote, which checks whether it is open before the sign-in. */
export const startVotingForMilestone = (ballot: Ballot) =>
  once(async () => {
    if ((await checkIsOpen(ballot.vote)) && (await requireMember())) await showVotingDialog(ballot)
  })
