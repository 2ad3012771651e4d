import { record, text, int, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

// Idempotency keys: a repeated vote carries the same request id and is charged once.

const PendingRequest = record('PendingRequest', { userId: text, voteItemId: int, amount: text, requestId: text })
type PendingRequest = RecordOf<typeof PendingRequest>

/** Votes whose outcome the user has not seen yet. Installed apps store them under this name. */
const votes = storedList('unanswered_votes', PendingRequest)

/**
 * Stores the request id of a vote before it is sent. Until `releaseRequestId`, another vote for the same candidate and
 * amount gets the same id.
 */
export async function reserveRequestId(
  vote: Omit<PendingRequest, 'requestId'>,
): Promise<{ requestId: string; isRepeat: boolean }> {
  const isSame = ({ userId, voteItemId, amount }: PendingRequest) =>
    userId === vote.userId && voteItemId === vote.voteItemId && amount === vote.amount
  const own = { ...vote, requestId: crypto.randomUUID() }
  const pending = await votes.change((before) => (before.some(isSame) ? before : [...before, own]))
  const { requestId } = pending.find(isSame) ?? own
  return { requestId, isRepeat: requestId !== own.requestId }
}

/** Call it when the server has rejected the vote, or when the user sees that it has counted: the next one is charged. */
export async function releaseRequestId(requestId: string): Promise<void> {
  await votes.change((before) => before.filter((vote) => vote.requestId !== requestId))
}

/** The amounts that a user has sent for a candidate without seeing the outcome: the same again is not charged twice. */
export const unconfirmedAmounts = async (userId: string | null, voteItemId: number): Promise<readonly string[]> =>
  (await votes.read())
    .filter((vote) => vote.userId === userId && vote.voteItemId === voteItemId)
    .map((vote) => vote.amount)
