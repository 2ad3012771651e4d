import { useRef, useState, type FormEvent, type ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { showSimpleDialog } from '#/ui/dialogs'
import { LargePopupWidget } from '#/ui/dialogs/LargePopupWidget'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { candidateNames } from '../../candidate/candidate'
import type { Ballot } from '../ballot'
import { enteredAmount, wholeBalance } from './amount'
import { AmountField } from './AmountField'
import { clampToWholeChildren } from './clamp-to-whole-children'
import { PartnerLogo } from './PartnerLogo'
import { SlowResponseNote } from './SlowResponseNote'
import { useSubmitVote } from './use-submit-vote'
import './voting-dialog.css'

interface VotingFormProps {
  readonly ballot: Ballot
  /** How many votes the person can give; undefined while that is not known. */
  readonly most: bigint | undefined
  /** Why more than these cannot be given. */
  readonly tooMany: string
  /** What these votes come to, when all is well. */
  readonly describe?: (amount: bigint) => string
  /** Whom the votes are for and what pays for them. */
  readonly children: ReactNode
}

/** The frame of every voting dialog: what it is about, how many votes, and the button that sends them. */
export function VotingForm({ ballot, most, tooMany, describe, children }: VotingFormProps) {
  const t = useTexts()
  const field = useRef<HTMLInputElement>(null)
  const [entered, setEntered] = useState('')
  const [isAll, setAll] = useState(false)
  const { phase, isInDoubt, send } = useSubmitVote(ballot)
  const isSent = phase !== 'unsent'

  // All is what the person owns by now, until it is on its way.
  const text = isAll && !isSent ? wholeBalance(most ?? 0n) : entered
  const amount = enteredAmount(text)
  // A vote under way is in the new balance before the dialog has gone.
  const isShort = !isSent && most !== undefined && amount > most && !isInDoubt(amount)
  const isValid = amount > 0n && most !== undefined && !isShort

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
      {/* Beside the form, which nobody can read while it is sent. */}
      <SlowResponseNote isWaiting={phase === 'sending'} />
    </LargePopupWidget>
  )
}
