import { texts } from '#/l10n'
import { overlay, show } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'

import type { Ballot, VoteOutcome, VoteReceipt } from './ballot'

const votingDialog = overlay<Ballot>('VotingDialog', () =>
  import('./VotingDialog').then((module) => module.VotingDialog),
)

const votingCompleteDialog = overlay<Ballot & VoteReceipt>('VotingCompleteDialog', () =>
  import('./VotingCompleteDialog').then((module) => module.VotingCompleteDialog),
)

/** Votes for the partner's award have a price and a dialog of their own. */
const isPartnerVote = ({ vote, portal }: Ballot) => portal !== 'pic' && vote.partner?.trim().toLowerCase() === 'orza'

/** Lets the person vote for one candidate; done when they have left the dialog. */
export async function showVotingDialog(ballot: Ballot): Promise<void> {
  // The partner's dialog attaches here.
  if (isPartnerVote(ballot)) await showSimpleDialog({ content: texts().preparing })
  else await show(votingDialog(ballot))
}

/** Celebrates a vote that counted, or says what became of it. */
export async function showVoteOutcome(ballot: Ballot, outcome: VoteOutcome): Promise<void> {
  if ('message' in outcome) {
    await showSimpleDialog({ type: 'error', content: outcome.message })
  } else {
    // The voting dialog leaves first.
    await new Promise((gone) => setTimeout(gone, 100))
    await show(votingCompleteDialog({ ...ballot, ...outcome.receipt }))
  }
}

/** Fetches the dialogs while the person still looks at the candidates, so that a tap opens them at once. */
export const preloadVotingDialog = (): Promise<unknown> =>
  Promise.allSettled([votingDialog.preload(), votingCompleteDialog.preload()])
