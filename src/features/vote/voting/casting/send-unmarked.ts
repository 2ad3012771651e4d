import { BackendError } from '#/backend'

import type { Ballot } from '../ballot'
import { readAgain } from './read-again'
import { closeVote, isUnsettled, openVote } from './unsettled-votes'
import { VoteInDoubt } from './vote-in-doubt'
import { isWithoutAnswer } from './vote-transaction'

/**
 * Sends a vote that no request id marks: a repeat would be paid again. So it never goes out again unanswered; balance
 * and totals are read first, and the person looks at them.
 */
export async function sendUnmarked(ballot: Ballot, userId: string, send: () => Promise<unknown>): Promise<unknown> {
  if (await isUnsettled(userId)) {
    await readAgain(ballot).catch(() => {})
    throw new VoteInDoubt(false)
  }
  // Nothing leaves the phone, so nothing is in doubt.
  if (navigator.onLine === false) throw new BackendError('NetworkError', { status: 0, body: 'There is no network' })
  await openVote(userId)
  try {
    const answer = await send()
    await closeVote(userId)
    return answer
  } catch (error) {
    if (isWithoutAnswer(error)) throw new VoteInDoubt(false, error)
    await closeVote(userId)
    throw error
  }
}
