import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

/** A vote of which it is not known yet whether the server has counted it. */
export interface UnansweredVote {
  readonly userId: string
  readonly voteItemId: number
  readonly amount: string
  readonly requestId: string
}

const key = 'unanswered_votes'

let votes: readonly UnansweredVote[] = []

async function read(): Promise<void> {
  try {
    votes = JSON.parse((await globalStorage.loadData(key)) ?? '[]') as readonly UnansweredVote[]
  } catch (error) {
    logger.error('The unanswered votes could not be read', error)
  }
}

let reading: Promise<void> | undefined
const known = () => (reading ??= read())

async function keep(next: readonly UnansweredVote[]): Promise<void> {
  votes = next
  try {
    await globalStorage.saveData(key, JSON.stringify(votes))
  } catch (error) {
    // This run still knows them.
    logger.error('The unanswered votes could not be kept', error)
  }
}

/**
 * The request id of a vote that is about to be sent. It is written down first: whatever happens to the answer, the
 * dialog or the application, another try for the same candidate and amount carries the same id and spends nothing twice.
 */
export async function openRequest(
  vote: Omit<UnansweredVote, 'requestId'>,
): Promise<{ requestId: string; isRepeat: boolean }> {
  await known()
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
export const closeRequest = (requestId: string): Promise<void> =>
  keep(votes.filter((vote) => vote.requestId !== requestId))
