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

async function read(): Promise<readonly UnansweredVote[]> {
  try {
    return JSON.parse((await globalStorage.loadData(key)) ?? '[]') as readonly UnansweredVote[]
  } catch (error) {
    logger.error('The unanswered votes could not be read', error)
    return []
  }
}

let votes: readonly UnansweredVote[] | undefined

async function change(edit: (votes: readonly UnansweredVote[]) => readonly UnansweredVote[]): Promise<void> {
  votes ??= await read()
  votes = edit(votes)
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
  votes ??= await read()
  const known = votes.find(
    ({ userId, voteItemId, amount }) =>
      userId === vote.userId && voteItemId === vote.voteItemId && amount === vote.amount,
  )
  if (known) return { requestId: known.requestId, isRepeat: true }
  const requestId = crypto.randomUUID()
  await change((before) => [...before, { ...vote, requestId }])
  return { requestId, isRepeat: false }
}

/** The server has said what became of it. */
export const closeRequest = (requestId: string): Promise<void> =>
  change((before) => before.filter((vote) => vote.requestId !== requestId))
