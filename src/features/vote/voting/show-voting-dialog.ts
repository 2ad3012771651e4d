import { texts } from '#/l10n'
import { overlay, show, topOverlay } from '#/navigation'
import { showSimpleDialog, simpleDialog } from '#/ui/dialogs'

import { isForPartner, type Ballot, type VoteFailure, type VoteSuccess } from './ballot'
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

/** Resolves when the user closes the dialog. */
export const showVotingDialog = (ballot: Ballot): Promise<void> =>
  show((isForPartner(ballot) ? orzaVotingDialog : votingDialog)(ballot))

/** Shows the result, replacing the voting dialog if that is still open. Resolves when the user closes it. */
export function celebrateVote(ballot: Ballot, { receipt, onShown }: VoteSuccess) {
  const isPageDimmed = [votingDialog.kind, orzaVotingDialog.kind].includes(topOverlay()?.kind ?? '')
  return show(votingCompleteDialog({ ...ballot, ...receipt, isPageDimmed, onShown }))
}

export async function showVoteFailure(failure: VoteFailure): Promise<void> {
  if ('notice' in failure) await showSimpleDialog({ content: failure.notice, onShown: failure.onShown })
  else if ('message' in failure) await showSimpleDialog({ type: 'error', content: failure.message })
  else await showSimpleDialog({ type: 'error', title: texts().votingFailed, content: failure.refusal })
}

/**
 * Loads the code of all dialogs that a vote may need, so that a tap opens them at once, and the result can be shown if the
 * network is lost after the vote was sent.
 */
export const preloadVotingDialog = (): Promise<unknown> =>
  Promise.all([votingDialog, orzaVotingDialog, votingCompleteDialog, simpleDialog].map(({ preload }) => preload()))
