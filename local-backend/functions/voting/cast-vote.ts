import type { Database } from '../../server/database'
import { refusalOf, type Refusals } from '../../server/edge-function'

const refusals: Refusals = {
  WALLET_INSUFFICIENT_BALANCE: [409, 'There is not enough candy'],
  request_id_taken: [409, 'This request id belongs to another vote'],
  no_vote: [404, 'There is no such vote'],
  not_started: [403, 'This vote has not started yet'],
  ended: [403, 'This vote has ended'],
  partner_vote: [403, 'This vote is cast with candy of its partner'],
  no_partner_vote: [403, 'This vote has no partner'],
  daily_limit: [429, 'There are not so many bonus votes left today'],
  wrong_price: [400, 'The votes have another price'],
  no_candidate: [404, 'This candidate does not take part in the vote'],
}

// Two transactions stood in each other's way; neither did anything wrong.
const conflicts = new Set(['40001', '40P01'])

const conflict = () => Response.json({ domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }, { status: 409 })

/** Counts a vote by a function of the database, and tells what became of it. */
export async function castVote(
  database: Database,
  call: string,
  values: unknown[],
  answerConflict = conflict,
): Promise<Response> {
  try {
    const [row] = await database.rows<{ answer: unknown }>(`select server.${call} as answer`, values)
    return Response.json(row?.answer)
  } catch (error) {
    const { code = '' } = error as Error & { code?: string }
    return conflicts.has(code) ? answerConflict() : refusalOf(error, refusals)
  }
}

export const isId = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) > 0
