import { useEffect, useEffectEvent, useRef, useState } from 'react'

import { currentUserId, useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { guardWithdrawnUser, showRequireLoginDialog } from '#/features/account'
import { refreshWallet } from '#/features/wallet'
import { useOverlay } from '#/navigation'

import { freezeRanking } from '../../candidate/frozen-ranking'
import type { Ballot, VoteSuccess } from '../ballot'
import { castVote } from '../casting/cast-vote'
import { unconfirmedAmounts } from '../casting/request-ids'
import { celebrateVote, preloadVotingDialog, showVoteFailure } from '../show-voting-dialog'

/** In milliseconds: the exit transition of the dialog. */
const EXIT_TIME = 300

/**
 * Sends the vote once, however often the button is tapped, and then closes the dialog. It stays open if another amount may
 * be accepted.
 */
export function useSubmitVote(ballot: Ballot) {
  const { vote, portal, voteItem } = ballot
  const { close } = useOverlay()
  const [phase, setPhase] = useState<'unsent' | 'sending' | 'counted'>('unsent')
  const [voter] = useState(currentUserId)
  const [unconfirmed, setUnconfirmed] = useState<readonly string[]>([])
  const isBusy = useRef(false)
  const withdrawn = useRef<Promise<boolean>>(undefined)

  /** Closes the dialog for a withdrawn user. */
  const guard = useEffectEvent(async () => {
    const hasWithdrawn = await guardWithdrawnUser()
    if (hasWithdrawn) close()
    return hasWithdrawn
  })

  // Runs while the user enters the amount, so that the vote is sent without delay. Also refetches the profile's candy.
  useEffect(() => {
    withdrawn.current = guard()
    if (portal === 'vote') void refreshWallet()
    void preloadVotingDialog()
  }, [portal])

  useEffect(() => {
    if (portal === 'vote') void unconfirmedAmounts(voter, voteItem.id).then(setUnconfirmed)
  }, [portal, voter, voteItem.id])

  // While a vote is sent, `castVote` returns the message for a user whose session has ended.
  const hasToSignIn = useUserId() === null && phase === 'unsent'
  const askToSignIn = useEffectEvent(() => {
    close()
    void showRequireLoginDialog()
  })
  useEffect(() => {
    if (hasToSignIn) askToSignIn()
  }, [hasToSignIn])

  const isVoterSignedIn = () => [voter, null].includes(currentUserId())

  /** Shows the celebration instead of the dialog. Resolves when both have closed, and the ranking can be unfrozen. */
  async function celebrate(success: VoteSuccess) {
    if (!isVoterSignedIn()) return
    setPhase('counted')
    await celebrateVote(ballot, success)
    close()
    await pause(EXIT_TIME)
  }

  async function send(amount: bigint) {
    // A second tap can come before the button re-renders.
    if (isBusy.current) return
    isBusy.current = true
    setPhase('sending')
    const unfreezeRanking = freezeRanking(vote.id, portal, voteItem.id)
    try {
      // Another user must not pay. A user whose session has ended gets the message from `castVote`.
      if (!(await withdrawn.current) && isVoterSignedIn()) {
        const outcome = await castVote(ballot, amount)
        if ('receipt' in outcome) return await celebrate(outcome)
        const canRetry = 'refusal' in outcome
        if (!canRetry) close()
        // Also if a deep link has closed the dialog since.
        if (isVoterSignedIn()) void showVoteFailure(outcome)
        if (!canRetry) return
      }
    } catch (error) {
      logger.error('Sending a vote failed', error)
    } finally {
      unfreezeRanking()
    }
    isBusy.current = false
    setPhase('unsent')
  }

  /** Whether the same vote has an unknown outcome: it may have used the candy that this amount needs. */
  const isInDoubt = (amount: bigint) => unconfirmed.includes(String(amount))

  return { phase, isInDoubt, send }
}
