import { BackendError, invokeFunction } from '#/backend'
import { logVote } from '#/analytics/vote-analytics'
import { now } from '#/core/date-time'
import { withTimeLimit } from '#/core/time-limit'
import { refreshWallet, walletApplier } from '#/features/wallet'
import { VoteTransactionResultModel } from '#/models/vote-transaction'

import type { Ballot, VoteReceipt } from './ballot'
import { closeRequest, openRequest } from './unanswered-votes'
import { reportVoteFailure } from './vote-failure'
import { VoteInDoubt } from './vote-in-doubt'
import { stopUnlessPresent, withSession } from './vote-session'
import { raiseTotal, readTotals, showCountedTotal } from './vote-totals'
import { isRetryableVoteConflict, isWithoutAnswer, submitVote, type Wait } from './vote-transaction'

const timeLimit = 20_000
const undecided = new Set([401, 408, 429])

/** Whether the server has decided about this very request: it has not counted it, and never will. */
const isRefusal = (error: unknown): boolean =>
  error instanceof BackendError &&
  error.status >= 400 &&
  error.status < 500 &&
  !undecided.has(error.status) &&
  !isRetryableVoteConflict(error)

/** A vote of the vote portal, paid from the wallet. It may be tried again at any time: the server spends once. */
export async function castFromWallet(ballot: Ballot, amount: bigint, userId: string, wait: Wait): Promise<VoteReceipt> {
  const voteItemId = ballot.voteItem.id
  const applyWallet = walletApplier()
  const { requestId, isRepeat } = await openRequest({ userId, voteItemId, amount: String(amount) })
  // The total may hold the earlier try already.
  const takeBack = isRepeat ? () => {} : raiseTotal(ballot, amount)
  let isInDoubt = isRepeat

  const invoke = async (body: object) => {
    stopUnlessPresent(userId)
    try {
      return await withTimeLimit(timeLimit, invokeFunction('voting-v2', { body }), 'The vote was not answered')
    } catch (error) {
      isInDoubt ||= isWithoutAnswer(error)
      throw error
    }
  }

  const request = { voteId: ballot.vote.id, voteItemId, amount, requestId }
  let answer: unknown
  try {
    answer = await withSession(ballot.portal, () => submitVote(request, { invoke, wait }))
  } catch (error) {
    takeBack()
    if (isInDoubt && !isRefusal(error)) throw new VoteInDoubt(error)
    await closeRequest(requestId)
    throw error
  }
  await closeRequest(requestId)

  // The vote stands. What goes wrong from here on is reported and read anew, and never told as a failure.
  try {
    const result = VoteTransactionResultModel.fromJson(answer)
    logVote(ballot.vote, ballot.voteItem, result.usage)
    applyWallet(result.wallet)
    showCountedTotal(ballot, result.updatedVoteTotal)
    return result
  } catch (error) {
    reportVoteFailure(error, true, ballot)
    void refreshWallet()
    void readTotals(ballot)
    return { addedVoteTotal: Number(amount), updatedAt: now() }
  }
}
