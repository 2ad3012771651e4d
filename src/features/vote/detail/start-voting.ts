import { queryClient } from '#/backend/query-client'
import { oneAtATime } from '#/core/one-at-a-time'
import { guardWithdrawnUser, isLoggedIn, showRequireLoginDialog, userInfoProvider } from '#/features/account'
import { texts } from '#/l10n'
import type { VotePortal } from '#/models/enumerations'
import type { VoteItemModel } from '#/models/vote'
import { showSimpleDialog } from '#/ui/dialogs'

import { isPartnerVote } from '../partner-vote'
import { showVotingDialog } from '../voting/show-voting-dialog'
import { asyncVoteDetailProvider, voteStateOf, withPresentState } from './vote-detail'

async function vote(voteId: number, portal: VotePortal, voteItem: VoteItemModel): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  // Nobody waits for their profile: the dialog asks for it while they type, and goes when they have withdrawn.
  const profile = queryClient.getQueryData(userInfoProvider().queryKey)
  if (profile?.deletedAt && (await guardWithdrawnUser())) return
  const vote = queryClient.getQueryData(asyncVoteDetailProvider(voteId, portal).queryKey)
  if (!vote) return
  const state = voteStateOf(withPresentState(vote))
  if (state === 'active' || (profile?.isAdmin && isPartnerVote(vote)))
    return showVotingDialog({ vote, voteItem, portal })
  await showSimpleDialog({ content: state === 'end' ? texts().voteClosed : texts().voteIsUpcoming })
}

const once = oneAtATime()

/** Opens the voting dialog for whoever may vote now, and tells everyone else why not. Meanwhile more taps do nothing. */
export const startVoting = (...ballot: Parameters<typeof vote>) => once(() => vote(...ballot))
