import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

/** A vote of which it is not known yet whether the server has counted it. */
interface UnansweredVote {
  readonly userId: string
  readonly voteItemId: number
  readonly amount: string
  readonly requestId: string
}

const key = 'unanswered_votes'

/** What could not be written down: at least this run knows it. */
let unsaved: readonly UnansweredVote[] | undefined

/** Read every time, because another tab may have written too. */
async function read(): Promise<readonly UnansweredVote[]> {
  if (unsaved) return unsaved
  try {
    return JSON.parse((await globalStorage.loadData(key)) ?? '[]') as readonly UnansweredVote[]
  } catch (error) {
    logger.error('The unanswered votes could not be read', error)
    return []
  }
}

async function keep(votes: readonly UnansweredVote[]): Promise<void> {
  try {
    await globalStorage.saveData(key, JSON.stringify(votes))
    unsaved = undefined
  } catch (error) {
    logger.error('The unanswered votes could not be kept', error)
    unsaved = votes
  }
}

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
