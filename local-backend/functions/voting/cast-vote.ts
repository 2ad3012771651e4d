import type { Database } from '../../server/database'
import { refuse } from '../../server/edge-function'

/** What the database refuses a vote for, and how the caller hears of it. */
const refusals: Readonly<Record<string, readonly [status: number, message: string]>> = {
  ACCOUNT_DELETED: [403, 'This account does not exist any more'],
  WALLET_INSUFFICIENT_BALANCE: [409, 'There is not enough candy'],
  request_id_taken: [409, 'This request id belongs to another vote'],
  no_vote: [404, 'There is no such vote'],
  not_started: [403, 'This vote has not started yet'],
  ended: [403, 'This vote has ended'],
  partner_vote: [403, 'This vote is cast with candy of its partner'],
  no_candidate: [404, 'This candidate does not take part in the vote'],
}

// Two transactions stood in each other's way; neither did anything wrong.
const conflicts = new Set(['40001', '40P01'])

export interface Vote {
  readonly userId: string
  readonly voteId: number
  readonly voteItemId: number
  readonly amount: string
  /** What may be spent, in this order. */
  readonly currencies: readonly string[]
  readonly requestId?: string
}

export async function castVote(database: Database, vote: Vote): Promise<Response> {
  const { userId, voteId, voteItemId, amount, currencies, requestId = null } = vote
  try {
    const [row] = await database.rows<{ answer: unknown }>(
      'select server.cast_vote($1, $2, $3, $4, $5, $6) as answer',
      [userId, voteId, voteItemId, amount, currencies, requestId],
    )
    return Response.json(row?.answer)
  } catch (error) {
    const { message: reason, code = '' } = error as Error & { code?: string }
    if (conflicts.has(code)) {
      return Response.json({ domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }, { status: 409 })
    }
    const refusal = refusals[reason]
    if (!refusal) throw error
    const [status, message] = refusal
    return refuse(status, message, { reason })
  }
}

export const isId = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) > 0
