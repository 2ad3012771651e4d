import { record, text, int, type RecordOf } from '#/core/record'

import { votesOnPhone } from './votes-on-phone'

/** A vote of which it is not known yet whether the server has counted it. */
const UnansweredVote = record('UnansweredVote', { userId: text, voteItemId: int, amount: text, requestId: text })
type UnansweredVote = RecordOf<typeof UnansweredVote>

const { read, keep } = votesOnPhone('unanswered_votes', UnansweredVote)

/**
 * The request id of a vote that is about to be sent. It is written down first: whatever happens to the answer, the
 * dialog or the application, another try for the same candidate and amount carries the same id and spends nothing twice.
 */
export async function openRequest(
  vote: Omit<UnansweredVote, 'requestId'>,
): Promise<{ requestId: string; isRepeat: boolean }> {
  const votes = await read()
  const earlier = votes.find(
    ({ userId, voteItemId, amount }) =>
      userId === vote.userId && voteItemId === vote.voteItemId && amount === vote.amount,
  )
  if (earlier) return { requestId: earlier.requestId, isRepeat: true }
  const requestId = crypto.randomUUID()
  await keep([...votes, { ...vote, requestId }])
  return { requestId, isRepeat: false }
}

/** The server has said what became of it. */
export async function closeRequest(requestId: string): Promise<void> {
  await keep((await read()).filter((vote) => vote.requestId !== requestId))
}
