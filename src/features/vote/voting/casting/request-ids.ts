import { pause } from '#/core/pause'
import { record, text, int, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

/** A vote that the server has not answered yet, and the id by which it knows it again. */
const PendingRequest = record('PendingRequest', { userId: text, voteItemId: int, amount: text, requestId: text })
type PendingRequest = RecordOf<typeof PendingRequest>

// Phones keep them under this name, and an open vote must outlast every update.
const votes = storedList('unanswered_votes', PendingRequest)

/** By then the person sees that their vote has counted. */
const SEEN = 2_000
/** Votes that have counted in this run of the application, and are still written down. */
const counted = new Set<string>()

/**
 * The request id of a vote that is about to be sent. It is written down first: whatever happens to the answer, the
 * dialog or the application, another try for the same candidate and amount carries the same id and spends nothing twice.
 */
export async function reserveRequestId(
  vote: Omit<PendingRequest, 'requestId'>,
): Promise<{ requestId: string; isRepeat: boolean }> {
  const isSame = ({ userId, voteItemId, amount, requestId }: PendingRequest) =>
    userId === vote.userId && voteItemId === vote.voteItemId && amount === vote.amount && !counted.has(requestId)
  const own = { ...vote, requestId: crypto.randomUUID() }
  const open = await votes.change((before) => (before.some(isSame) ? before : [...before, own]))
  const { requestId } = open.find(isSame) ?? own
  return { requestId, isRepeat: requestId !== own.requestId }
}

/** The server has said what became of it. */
export async function releaseRequestId(requestId: string): Promise<void> {
  await votes.change((before) => before.filter((vote) => vote.requestId !== requestId))
}

/** The same for one that has counted: whoever closes the application before they see that does not pay twice either. */
export async function releaseOnceShown(requestId: string): Promise<void> {
  counted.add(requestId)
  await pause(SEEN)
  await releaseRequestId(requestId)
}

/** The amounts that somebody has sent for a candidate without an answer: the same again is not paid twice. */
export const unconfirmedAmounts = async (userId: string | null, voteItemId: number): Promise<readonly string[]> =>
  (await votes.read())
    .filter((vote) => vote.userId === userId && vote.voteItemId === voteItemId && !counted.has(vote.requestId))
    .map((vote) => vote.amount)
