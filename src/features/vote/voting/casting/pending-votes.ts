import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverNow } from '#/backend/server-clock'
import { formatDateTime, parseDateTime, type DateTime } from '#/core/date-time'
import { int, record, text, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

/** A vote that the server has not answered yet, and would not know again: its calls take no request id. */
const PendingVote = record('PendingVote', { userId: text, voteItemId: int, amount: int, sentAt: int })
export type PendingVote = RecordOf<typeof PendingVote>

// Phones keep them under this name, and an open vote must outlast every update.
const votes = storedList('unsettled_votes', PendingVote)

/** In microseconds. What the server has not finished by then, its gateway has ended. */
const MAX_CALL_TIME = 150_000_000
/** The server's clock is known to the second. */
const CLOCK_ERROR = 1_000_000

/** Microseconds in which the server may still count it. A clock that was set back must not keep it open for ever. */
export function timeLeft({ sentAt }: PendingVote): number {
  const passed = Math.abs(serverNow().micros - sentAt)
  return Math.max(0, MAX_CALL_TIME - passed)
}

/** Written down before a vote is sent: whatever happens to its answer, the next one waits until this one is settled. */
export async function savePendingVote(vote: Omit<PendingVote, 'sentAt'>): Promise<PendingVote> {
  const noted = { ...vote, sentAt: serverNow().micros }
  await votes.change((before) => [...before, noted])
  return noted
}

/** It is known what became of it. */
export async function removePendingVote(userId: string): Promise<void> {
  await votes.change((before) => before.filter((vote) => vote.userId !== userId))
}

export const findPendingVote = async (userId: string): Promise<PendingVote | undefined> =>
  (await votes.read()).find((vote) => vote.userId === userId)

/** When the server counted it, as the person's own votes tell. One that is not among them may still come. */
export async function countedAt({ userId, voteItemId, amount, sentAt }: PendingVote): Promise<DateTime | undefined> {
  const rows = await query((db) =>
    db
      .from('vote_pick')
      .select('created_at')
      .match({ user_id: userId, vote_item_id: voteItemId, amount })
      .gte('created_at', formatDateTime({ micros: sentAt - CLOCK_ERROR, isUtc: true }))
      .limit(1),
  )
  return parseRows(rows, ({ created_at }) => parseDateTime(created_at))[0]
}

/** Whether balance and totals that are read from now on stay as they are. */
export async function isSettled(userId: string): Promise<boolean> {
  const vote = await findPendingVote(userId)
  return !vote || timeLeft(vote) === 0 || (await countedAt(vote)) !== undefined
}
