import { texts } from '#/l10n'
import { overlay, show, topOverlay } from '#/navigation'
import { showSimpleDialog, simpleDialog } from '#/ui/dialogs'

import { isForPartner, type Ballot, type VoteFailure, type VoteReceipt } from './ballot'
import type { VotingCompleteProps } from './celebration/VotingCompleteDialog'

const votingDialog = overlay<Ballot>('VotingDialog', () =>
  import('./dialog/VotingDialog').then((module) => module.VotingDialog),
)

const orzaVotingDialog = overlay<Ballot>('OrzaVotingDialog', () =>
  import('./dialog/OrzaVotingDialog').then((module) => module.OrzaVotingDialog),
)

const votingCompleteDialog = overlay<VotingCompleteProps>('VotingCompleteDialog', () =>
  import('./celebration/VotingCompleteDialog').then((module) => module.VotingCompleteDialog),
)

/** Lets the person vote for one candidate; done when they have left the dialog. */
export const showVotingDialog = (ballot: Ballot): Promise<void> =>
  show((isForPartner(ballot) ? orzaVotingDialog : votingDialog)(ballot))

/** Shows what a vote has given, in place of the voting dialog if that is still there; done when the person has seen it. */
export function celebrateVote(ballot: Ballot, receipt: VoteReceipt) {
  const isPageDimmed = [votingDialog.kind, orzaVotingDialog.kind].includes(topOverlay()?.kind ?? '')
  return show(votingCompleteDialog({ ...ballot, ...receipt, isPageDimmed }))
}

/** Says why a vote is not celebrated. */
export async function showVoteFailure(failure: VoteFailure): Promise<void> {
  if ('notice' in failure) await showSimpleDialog({ content: failure.notice })
  else if ('message' in failure) await showSimpleDialog({ type: 'error', content: failure.message })
  else await showSimpleDialog({ type: 'error', title: texts().votingFailed, content: failure.refusal })
}

/**
 * Fetches every dialog that a vote may need: while the person still looks at the candidates, so that a tap opens it at
 * once, and before a vote is sent, so that its end can be told without a network too.
 */
export const preloadVotingDialog = (): Promise<unknown> =>
  Promise.all([votingDialog, orzaVotingDialog, votingCompleteDialog, simpleDialog].map(({ preload }) => preload()))
