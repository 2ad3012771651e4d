import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverNow } from '#/backend/server-clock'
import { formatDateTime, parseDateTime, type DateTime } from '#/core/date-time'
import { int, record, text, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

/**
 * A vote whose outcome the user has not seen yet, sent to a function that takes no request id: a repeat would be charged
 * again.
 */
const PendingVote = record('PendingVote', { userId: text, voteItemId: int, amount: int, sentAt: int })
export type PendingVote = RecordOf<typeof PendingVote>

// Installed apps store them under this name.
const votes = storedList('unsettled_votes', PendingVote)

/** In microseconds. After that the gateway has aborted the call. */
const MAX_CALL_TIME = 150_000_000
/** In microseconds: the accuracy of `serverNow`. */
const CLOCK_ERROR = 1_000_000

/** In microseconds: how long the server may still count the vote. Handles a clock that was set back. */
export function timeLeft({ sentAt }: PendingVote): number {
  const passed = Math.abs(serverNow().micros - sentAt)
  return Math.max(0, MAX_CALL_TIME - passed)
}

/** Call it before sending a vote. The next vote waits until the outcome of this one is known. */
export async function savePendingVote(vote: Omit<PendingVote, 'sentAt'>): Promise<PendingVote> {
  const pending = { ...vote, sentAt: serverNow().micros }
  await votes.change((before) => [...before, pending])
  return pending
}

/** Call it when the vote has not counted, or when the user sees that it has. */
export async function removePendingVote(vote: PendingVote): Promise<void> {
  await votes.change((before) => before.filter((other) => !PendingVote.equals(other, vote)))
}

/** Waits for a removal that is still being stored. */
export async function findPendingVote(userId: string): Promise<PendingVote | undefined> {
  const pending = await votes.change((before) => before)
  return pending.find((vote) => vote.userId === userId)
}

/** Looks the vote up in the user's history. Undefined: not counted yet, but it may still be. */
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

/** Whether no vote of the user can still change balance and totals. */
export async function isSettled(userId: string): Promise<boolean> {
  const vote = await findPendingVote(userId)
  return !vote || timeLeft(vote) === 0 || (await countedAt(vote)) !== undefined
}
