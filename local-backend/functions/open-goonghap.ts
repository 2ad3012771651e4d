/*
 * Unlocks a reading with a single database call, which also tells whether it was paid before.
 * Errors from that call become responses through the table `rejections`.
 */
import { isText, rejectionResponse, errorResponse, type EdgeFunction, type Rejections } from '../server/edge-function'

const rejections: Rejections = {
  no_reading: [404, 'There is no such reading', { code: 'NOT_FOUND' }],
  WALLET_INSUFFICIENT_BALANCE: [402, '별사탕이 부족합니다 (insufficient balance)', { code: 'PAYMENT_FAILED' }],
}

/** Unlocks a reading for 100 star candy. Idempotent. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { userId: payer, goonghapId } = body
  // The id in the body is only compared; the signed-in user is the one passed to the database.
  if (payer !== userId) return errorResponse(403, 'userId must be the signed-in user', { code: 'FORBIDDEN' })
  if (!isText(goonghapId)) return errorResponse(400, 'goonghapId must be a non-empty string')
  try {
    const unlock = 'select server.unlock_reading($1, $2) as paid_before'
    const [row] = await database.rows<{ paid_before: boolean }>(unlock, [userId, goonghapId])
    // A repeated unlock also succeeds, and differs only in `alreadyPaid`.
    return Response.json({ success: true, alreadyPaid: row!.paid_before })
  } catch (error) {
    return rejectionResponse(error, rejections)
  }
}
