/*
 * Fills the common voting form for votes paid from a single balance. That balance, looked up for
 * the ballot's portal, is both the maximum amount and the number on display, while VotingForm does
 * the validation and the sending. If the balance can be retried, a failure message takes its
 * place.
 */
import { openStoreOverPage } from '#/features/wallet'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { FailedPart } from '#/ui/lists/FailedView'

import { CandidatePicture } from '../../candidate/CandidatePicture'
import type { Ballot } from '../ballot'
import { ChosenNames } from './ChosenNames'
import { useBalance } from './use-balance'
import { VotingBalance } from './VotingBalance'
import { VotingBubble } from './VotingBubble'
import { VotingForm } from './VotingForm'

export function VotingDialog(ballot: Ballot) {
  const { vote, voteItem, portal } = ballot
  const t = useTexts()
  const { close } = useOverlay()
  const { balance, retry } = useBalance(portal)

  function recharge() {
    // The dialog goes first, so that the store opens over the page and not over a voting form.
    close()
    openStoreOverPage()
  }

  return (
    <VotingForm ballot={ballot} max={balance} tooMany={t.candyShort}>
      <div className="voting-candidate">
        <CandidatePicture voteItem={voteItem} className="voting-picture border-2 border-primary" />
        <ChosenNames voteItem={voteItem} className="voting-names" />
      </div>
      {retry ? (
        <FailedPart message={t.loadWalletFailed} onRetry={retry} />
      ) : (
        <VotingBalance balance={balance} onRecharge={recharge} />
      )}
      <VotingBubble vote={vote} />
    </VotingForm>
  )
}
