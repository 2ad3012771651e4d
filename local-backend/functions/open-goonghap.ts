import { refuse, type EdgeFunction } from '../server/edge-function'

const refusals: Readonly<Record<string, readonly [status: number, message: string, code: string]>> = {
  ACCOUNT_DELETED: [403, 'This account does not exist any more', 'FORBIDDEN'],
  no_reading: [404, 'There is no such reading', 'NOT_FOUND'],
  WALLET_INSUFFICIENT_BALANCE: [402, '별사탕이 부족합니다 (insufficient balance)', 'PAYMENT_FAILED'],
}

/** Unlocks a reading for 100 star candy, once. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { userId: payer, goonghapId } = (body ?? {}) as Record<string, unknown>
  if (payer !== userId) return refuse(403, 'Everybody pays for themselves', { code: 'FORBIDDEN' })
  try {
    const open = 'select server.open_reading($1, $2) as paid_before'
    const [row] = await database.rows<{ paid_before: boolean }>(open, [userId, goonghapId])
    return Response.json({ success: true, alreadyPaid: row!.paid_before })
  } catch (error) {
    const refusal = refusals[(error as Error).message]
    if (!refusal) throw error
    const [status, message, code] = refusal
    return refuse(status, message, { code })
  }
}
