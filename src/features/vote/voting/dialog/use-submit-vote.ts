import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { guardWithdrawnUser } from '#/features/account'
import { refreshWallet } from '#/features/wallet'
import { useOverlay } from '#/navigation'

import { freezeRanking } from '../../candidate/frozen-ranking'
import type { Ballot, VoteSuccess } from '../ballot'
import { castVote } from '../casting/cast-vote'
import { unconfirmedAmounts } from '../casting/request-ids'
import { celebrateVote, preloadVotingDialog, showVoteFailure } from '../show-voting-dialog'

/** By then a dialog that was closed is out of sight. */
const CLOSING = 300

/**
 * Sends the vote of a dialog, once however often it is tapped, and closes the dialog when it is known what came of it.
 * Only where another amount may do does it stay.
 */
export function useSubmitVote(ballot: Ballot) {
  const { vote, portal, voteItem } = ballot
  const { close } = useOverlay()
  const [phase, setPhase] = useState<'unsent' | 'sending' | 'counted'>('unsent')
  const [voter] = useState(currentUserId)
  const [unanswered, setUnanswered] = useState<readonly string[]>([])
  const isBusy = useRef(false)
  const withdrawn = useRef<Promise<boolean>>(undefined)

  /** Whoever has withdrawn is told so, and has nothing to vote with. */
  const guard = useEffectEvent(async () => {
    const hasWithdrawn = await guardWithdrawnUser()
    if (hasWithdrawn) close()
    return hasWithdrawn
  })

  // Asked while the person still types, so that the vote itself goes out at once. It reads the profile's candy too.
  useEffect(() => {
    withdrawn.current = guard()
    if (portal === 'vote') void refreshWallet()
    void preloadVotingDialog()
  }, [portal])

  useEffect(() => {
    if (portal === 'vote') void unconfirmedAmounts(voter, voteItem.id).then(setUnanswered)
  }, [portal, voter, voteItem.id])

  const isVoterHere = () => [voter, null].includes(currentUserId())

  /** The dialog gives its place to the celebration, and the ranking goes on when both are gone. */
  async function celebrate(success: VoteSuccess) {
    if (!isVoterHere()) return
    setPhase('counted')
    await celebrateVote(ballot, success)
    close()
    await pause(CLOSING)
  }

  async function send(amount: bigint) {
    // A second tap may come before the button is drawn anew.
    if (isBusy.current) return
    isBusy.current = true
    setPhase('sending')
    const letRankingGoOn = freezeRanking(vote.id, portal, voteItem.id)
    try {
      // Nobody else pays; whose session has ended meanwhile has to know.
      if (!(await withdrawn.current) && isVoterHere()) {
        const outcome = await castVote(ballot, amount)
        if ('receipt' in outcome) return await celebrate(outcome)
        const mayTryAgain = 'refusal' in outcome
        if (!mayTryAgain) close()
        // Also where a link has closed the dialog meanwhile.
        if (isVoterHere()) void showVoteFailure(outcome)
        if (!mayTryAgain) return
      }
    } catch (error) {
      logger.error('A vote could not be sent', error)
    } finally {
      letRankingGoOn()
    }
    isBusy.current = false
    setPhase('unsent')
  }

  /** Whether the same vote is in doubt: it may have taken the candy that it needs. */
  const isInDoubt = (amount: bigint) => unanswered.includes(String(amount))

  return { phase, isInDoubt, send }
}
