import { useRef, useState, type FormEvent } from 'react'

import { openStore } from '#/features/wallet'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'
import { LargePopupWidget } from '#/ui/dialogs/LargePopupWidget'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { enteredAmount, wholeBalance } from './amount'
import { AmountField } from './AmountField'
import type { Ballot } from '../ballot'
import { candidateNames } from '../../candidate/candidate'
import { CandidatePicture } from '../../candidate/CandidatePicture'
import { PartnerLogo } from './PartnerLogo'
import { useBalance } from './use-balance'
import { useSending } from './use-sending'
import { VotingBalance } from './VotingBalance'
import { VotingBubble } from './VotingBubble'
import './voting-dialog.css'

/** Asks how much candy the person gives to a candidate, and sends it. */
export function VotingDialog(ballot: Ballot) {
  const { vote, voteItem, portal } = ballot
  const t = useTexts()
  const { close } = useOverlay()
  const { balance, retry } = useBalance(portal)
  const field = useRef<HTMLInputElement>(null)
  const [text, setText] = useState('')
  const [isAll, setAll] = useState(false)
  const { isSending, send } = useSending(ballot)
  const { name, group } = candidateNames(voteItem)

  const amount = enteredAmount(text)
  // A vote under way is in the new balance before the dialog has gone.
  const isShort = !isSending && balance !== undefined && amount > balance
  const isValid = amount > 0n && balance !== undefined && !isShort

  function enter(next: string, all = false) {
    setText(next)
    setAll(all)
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    field.current?.blur()
    if (isValid) void send(amount)
    else if (amount === 0n) void showSimpleDialog({ title: t.errorOccurred, content: t.votesCannotBeZero })
  }

  function recharge() {
    close()
    openStore()
  }

  return (
    <LargePopupWidget
      label={`${t.voting}: ${name}`}
      closeEnabled={!isSending}
      width="voting-frame"
      className="voting-box bg-white"
    >
      <form className="voting" onSubmit={submit} inert={isSending}>
        <div className="voting-about">
          <div className="voting-candidate">
            <CandidatePicture voteItem={voteItem} className="voting-picture border-2 border-primary" />
            <p className="voting-names">
              <span className="line-clamp-2 text-16 font-bold">{name}</span>
              {group && <span className="line-clamp-2 text-12 text-grey-700">{group}</span>}
            </p>
          </div>
          <VotingBalance balance={balance} onRetry={retry} onRecharge={recharge} />
          <VotingBubble vote={vote} />
        </div>
        <div className="voting-amount">
          <AmountField
            field={field}
            text={text}
            isAll={isAll}
            problem={(isShort && t.candyShort) || (retry && t.loadWalletFailed) || undefined}
            onChange={enter}
            onToggleAll={() => enter(isAll ? '' : wholeBalance(balance ?? 0n), !isAll)}
          />
          <button type="submit" aria-disabled={!isValid} aria-busy={isSending} className="press voting-submit">
            {isSending ? <SmallPulseLoadingIndicator /> : t.vote}
          </button>
        </div>
        <div className="voting-logo">
          <PartnerLogo vote={vote} />
        </div>
      </form>
    </LargePopupWidget>
  )
}
