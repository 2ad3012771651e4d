/*
 * Runs one database function of the schema `server` and answers with its result as JSON. An error
 * takes one of two paths: the two conflict codes go to `onConflict`, which a caller can replace,
 * and every other error goes to `rejectionResponse` with the table of statuses and texts below.
 */
import type { Database } from '../../server/database'
import { rejectionResponse, type Rejections } from '../../server/edge-function'

const rejections: Rejections = {
  WALLET_INSUFFICIENT_BALANCE: [409, 'There is not enough candy'],
  request_id_taken: [409, 'This request id was used for another vote'],
  no_vote: [404, 'There is no such vote'],
  not_started: [403, 'This vote has not started yet'],
  ended: [403, 'This vote has ended'],
  partner_vote: [403, 'This is a vote of a partner'],
  no_partner_vote: [403, 'This vote has no partner'],
  daily_limit: [429, 'The daily limit of bonus votes is exceeded'],
  wrong_price: [400, 'The price is wrong'],
  no_candidate: [404, 'This candidate does not take part in the vote'],
}

// A serialisation failure and a deadlock: another try can succeed.
const conflicts = new Set(['40001', '40P01'])

const conflictResponse = () => Response.json({ domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }, { status: 409 })

/** Casts a vote by a function of the schema `server`, and turns its rejections into responses. */
export async function castVote(
  database: Database,
  call: string,
  values: unknown[],
  onConflict = conflictResponse,
): Promise<Response> {
  try {
    // `call` becomes part of the SQL text, so input from a request belongs in `values`, which
    // travel as parameters.
    const [row] = await database.rows<{ result: unknown }>(`select server.${call} as result`, values)
    return Response.json(row?.result)
  } catch (error) {
    const { code = '' } = error as Error & { code?: string }
    return conflicts.has(code) ? onConflict() : rejectionResponse(error, rejections)
  }
}

/**
 * Accepts 7, but not '7', 1.5, 0 or 2 ** 53.
 */
export const isId = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) > 0
