import { texts } from '#/l10n'
import { overlay, show } from '#/navigation'
import { showSimpleDialog, simpleDialog } from '#/ui/dialogs'

import { isForPartner, type Ballot, type VoteOutcome, type VoteReceipt } from './ballot'

const votingDialog = overlay<Ballot, VoteOutcome>('VotingDialog', () =>
  import('./dialog/VotingDialog').then((module) => module.VotingDialog),
)

const orzaVotingDialog = overlay<Ballot, VoteOutcome>('OrzaVotingDialog', () =>
  import('./dialog/OrzaVotingDialog').then((module) => module.OrzaVotingDialog),
)

const votingCompleteDialog = overlay<Ballot & VoteReceipt>('VotingCompleteDialog', () =>
  import('./celebration/VotingCompleteDialog').then((module) => module.VotingCompleteDialog),
)

/** Lets the person vote for one candidate; done when they have left the dialog and know what became of their vote. */
export async function showVotingDialog(ballot: Ballot): Promise<void> {
  const outcome = await show((isForPartner(ballot) ? orzaVotingDialog : votingDialog)(ballot))
  if (outcome) await showVoteOutcome(ballot, outcome)
}

/** Celebrates a vote that counted, or says what became of it. */
export async function showVoteOutcome(ballot: Ballot, outcome: VoteOutcome): Promise<void> {
  if ('notice' in outcome) {
    await showSimpleDialog({ content: outcome.notice })
  } else if ('refusal' in outcome) {
    await showSimpleDialog({ type: 'error', title: texts().votingFailed, content: outcome.refusal })
  } else if ('message' in outcome) {
    await showSimpleDialog({ type: 'error', content: outcome.message })
  } else {
    // The voting dialog leaves first.
    await new Promise((gone) => setTimeout(gone, 100))
    await show(votingCompleteDialog({ ...ballot, ...outcome.receipt }))
  }
}

/**
 * Fetches every dialog that a vote may need: while the person still looks at the candidates, so that a tap opens it at
 * once, and before a vote is sent, so that its end can be told without a network too.
 */
export const preloadVotingDialog = (): Promise<unknown> =>
  Promise.allSettled(
    [votingDialog, orzaVotingDialog, votingCompleteDialog, simpleDialog].map(({ preload }) => preload()),
  )
