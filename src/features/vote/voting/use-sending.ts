import { useEffect, useRef, useState } from 'react'

import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser } from '#/features/account'
import { refreshWallet } from '#/features/wallet'
import { useOverlay } from '#/navigation'

import type { Ballot } from './ballot'
import { castVote } from './cast-vote'
import { preloadVotingDialog, showVoteOutcome } from './show-voting-dialog'

/** Sends the vote of a dialog, once however often it is tapped, and closes the dialog when it is known what came of it. */
export function useSending(ballot: Ballot) {
  const { portal } = ballot
  const { close } = useOverlay()
  const [isSending, setSending] = useState(false)
  const isBusy = useRef(false)
  const withdrawn = useRef<Promise<boolean>>(undefined)

  // Asked while the person still types, so that the vote itself goes out at once. It reads the profile's candy too.
  useEffect(() => {
    withdrawn.current = guardWithdrawnUser()
    if (portal === 'vote') void refreshWallet()
    void preloadVotingDialog()
  }, [portal])

  async function send(amount: bigint) {
    // A second tap may come before the button is drawn anew.
    if (isBusy.current) return
    isBusy.current = true
    setSending(true)
    try {
      if (!(await withdrawn.current)) {
        const voter = currentUserId()
        const outcome = await castVote(ballot, amount)
        close()
        // It is nobody else's business; who was signed out meanwhile still has to know.
        if ([voter, null].includes(currentUserId())) void showVoteOutcome(ballot, outcome)
        return
      }
    } catch (error) {
      logger.error('A vote could not be sent', error)
    }
    isBusy.current = false
    setSending(false)
  }

  return { isSending, send }
}
