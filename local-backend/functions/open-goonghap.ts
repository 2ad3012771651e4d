import { isText, refusalOf, refuse, type EdgeFunction, type Refusals } from '../server/edge-function'

const refusals: Refusals = {
  no_reading: [404, 'There is no such reading', { code: 'NOT_FOUND' }],
  WALLET_INSUFFICIENT_BALANCE: [402, '별사탕이 부족합니다 (insufficient balance)', { code: 'PAYMENT_FAILED' }],
}

/** Unlocks a reading for 100 star candy, once. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { userId: payer, goonghapId } = body
  if (payer !== userId) return refuse(403, 'Everybody pays for themselves', { code: 'FORBIDDEN' })
  if (!isText(goonghapId)) return refuse(400, 'goonghapId must be a text')
  try {
    const open = 'select server.unlock_reading($1, $2) as paid_before'
    const [row] = await database.rows<{ paid_before: boolean }>(open, [userId, goonghapId])
    return Response.json({ success: true, alreadyPaid: row!.paid_before })
  } catch (error) {
    return refusalOf(error, refusals)
  }
}
