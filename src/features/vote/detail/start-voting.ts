import { queryClient } from '#/backend/query-client'
import { ignoreWhileRunning } from '#/core/ignore-while-running'
import { requireMember, userInfoProvider } from '#/features/account'
import { texts } from '#/l10n'
import type { VoteModel } from '#/models/vote'
import { showSimpleDialog } from '#/ui/dialogs'

import { voteStateOf } from '../vote-state'
import { isPartnerVote, type Ballot } from '../voting/ballot'
import { showVotingDialog } from '../voting/show-voting-dialog'

const presentProfile = () => queryClient.getQueryData(userInfoProvider().queryKey)

/** A vote that takes no votes at this moment says why. */
async function isOpen(vote: VoteModel): Promise<boolean> {
  const state = voteStateOf(vote)
  if (state !== 'active') {
    await showSimpleDialog({ content: state === 'end' ? texts().voteClosed : texts().voteIsUpcoming })
  }
  return state === 'active'
}

/** Administrators, and no other operators, try a partner's vote out at any time. */
const isTrial = (vote: VoteModel) => presentProfile()?.isAdmin === true && isPartnerVote(vote)

const once = ignoreWhileRunning()

/** Opens the voting dialog for whoever may vote now, and tells everyone else why not. Meanwhile more taps do nothing. */
export const startVoting = (ballot: Ballot) =>
  once(async () => {
    if (!(await requireMember())) return
    if (isTrial(ballot.vote) || (await isOpen(ballot.vote))) await showVotingDialog(ballot)
  })

/** The same for an achievement vote, where everybody hears first whether it is open. */
export const startVotingForGoal = (ballot: Ballot) =>
  once(async () => {
    if ((await isOpen(ballot.vote)) && (await requireMember())) await showVotingDialog(ballot)
  })
