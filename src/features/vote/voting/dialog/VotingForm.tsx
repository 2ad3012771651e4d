import { useRef, useState, type FormEvent, type ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { showSimpleDialog } from '#/ui/dialogs'
import { LargePopupWidget } from '#/ui/dialogs/LargePopupWidget'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { candidateNames } from '../../candidate/candidate'
import type { Ballot } from '../ballot'
import { enteredAmount, maxAmount } from './amount'
import { AmountField } from './AmountField'
import { clampToWholeChildren } from './clamp-to-whole-children'
import { PartnerLogo } from './PartnerLogo'
import { SlowResponseNote } from './SlowResponseNote'
import { useSubmitVote } from './use-submit-vote'
import './voting-dialog.css'

interface VotingFormProps {
  readonly ballot: Ballot
  /** The maximum for this user. Undefined while loading. */
  readonly max: bigint | undefined
  /** The message for a higher amount. */
  readonly tooMany: string
  /** Describes a valid amount, such as its price. */
  readonly describe?: (amount: bigint) => string
  /** The candidate and the balance. */
  readonly children: ReactNode
}

/** The common form of the voting dialogs: amount, validation and submit button. */
export function VotingForm({ ballot, max, tooMany, describe, children }: VotingFormProps) {
  const t = useTexts()
  const field = useRef<HTMLInputElement>(null)
  const [entered, setEntered] = useState('')
  const [isAll, setAll] = useState(false)
  const { phase, isInDoubt, send } = useSubmitVote(ballot)
  const isSent = phase !== 'unsent'

  // "Use all" follows the balance until the vote is sent.
  const text = isAll && !isSent ? maxAmount(max ?? 0n) : entered
  const amount = enteredAmount(text)
  // After sending, the new balance may arrive before the dialog closes, so the amount is not checked against it.
  const isShort = !isSent && max !== undefined && amount > max && !isInDoubt(amount)
  const isValid = amount > 0n && max !== undefined && !isShort

  function enter(next: string) {
    setEntered(next)
    setAll(false)
  }

  function toggleAll() {
    setEntered('')
    setAll(!isAll)
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    field.current?.blur()
    setEntered(text)
    if (isValid) void send(amount)
    else if (amount === 0n) void showSimpleDialog({ title: t.errorOccurred, content: t.votesCannotBeZero })
  }

  return (
    <LargePopupWidget
      label={`${t.voting}: ${candidateNames(ballot.voteItem).name}`}
      closeEnabled={!isSent}
      width={phase === 'counted' ? 'voting-frame voting-over' : 'voting-frame'}
      className="voting-box bg-white"
    >
      <form className="voting" onSubmit={submit} inert={isSent}>
        <div ref={clampToWholeChildren} className="voting-about">
          {children}
        </div>
        <div className="voting-amount">
          <AmountField
            field={field}
            text={text}
            isAll={isAll}
            problem={isShort ? tooMany : undefined}
            description={isValid ? describe?.(amount) : undefined}
            onChange={enter}
            onToggleAll={toggleAll}
          />
          <button type="submit" aria-disabled={!isValid} aria-busy={isSent} className="press voting-submit">
            {isSent ? <SmallPulseLoadingIndicator /> : t.vote}
          </button>
        </div>
        <div className="voting-logo">
          <PartnerLogo vote={ballot.vote} />
        </div>
      </form>
      {/* Outside the form, which is inert while sending: a screen reader must be able to read the note. */}
      <SlowResponseNote isWaiting={phase === 'sending'} />
    </LargePopupWidget>
  )
}
