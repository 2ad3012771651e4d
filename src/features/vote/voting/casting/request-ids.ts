import { record, text, int, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

/** A vote of which it is not known yet whether the server has counted it. */
const UnansweredVote = record('UnansweredVote', { userId: text, voteItemId: int, amount: text, requestId: text })
type UnansweredVote = RecordOf<typeof UnansweredVote>

const votes = storedList('unanswered_votes', UnansweredVote)

/**
 * The request id of a vote that is about to be sent. It is written down first: whatever happens to the answer, the
 * dialog or the application, another try for the same candidate and amount carries the same id and spends nothing twice.
 */
export async function openRequest(
  vote: Omit<UnansweredVote, 'requestId'>,
): Promise<{ requestId: string; isRepeat: boolean }> {
  const isSame = ({ userId, voteItemId, amount }: UnansweredVote) =>
    userId === vote.userId && voteItemId === vote.voteItemId && amount === vote.amount
  const own = { ...vote, requestId: crypto.randomUUID() }
  const open = await votes.change((before) => (before.some(isSame) ? before : [...before, own]))
  const { requestId } = open.find(isSame) ?? own
  return { requestId, isRepeat: requestId !== own.requestId }
}

/** The server has said what became of it. */
export async function closeRequest(requestId: string): Promise<void> {
  await votes.change((before) => before.filter((vote) => vote.requestId !== requestId))
}

/** The amounts that somebody has sent for a candidate without an answer: the same again is not paid twice. */
export const unansweredAmounts = async (userId: string | null, voteItemId: number): Promise<readonly string[]> =>
  (await votes.read())
    .filter((vote) => vote.userId === userId && vote.voteItemId === voteItemId)
    .map((vote) => vote.amount)
