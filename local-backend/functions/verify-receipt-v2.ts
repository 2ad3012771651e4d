/*
 * Verifies a receipt in steps that go from cheap to costly: the request, the signature, the
 * product, the payment state in the store, and at last the settlement in the database. What gets
 * credited comes from the signed order, not from the request.
 */
import { receipts } from '../fakes/store/receipts'
import { rejectionResponse, errorResponse, type EdgeFunction, type Rejections } from '../server/edge-function'

/**
 * The optional third entry adds fields to the body, here grant_confirmed.
 */
const rejections: Rejections = {
  paid_by_another: [403, 'Another user has paid for this order'],
  granted_to_another: [409, 'The order was credited to another user', { grant_confirmed: true }],
  no_product: [422, 'There is no such product'],
}

/** Credits the candy of an order that the app store confirms. Idempotent. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { receipt, productId, platform, user_id } = body
  if (typeof receipt !== 'string' || typeof productId !== 'string') {
    return errorResponse(400, 'receipt and productId must be strings')
  }
  if (platform !== 'android' && platform !== 'ios') return errorResponse(400, 'platform must be android or ios')
  if (user_id !== userId) return errorResponse(403, 'user_id must be the signed-in user')

  const order = receipts.verify(receipt)
  if (!order) return errorResponse(422, 'The signature of the receipt is invalid')
  // The requested id is lowercased, so STAR500 matches an order for star500.
  if (order.productId !== productId.toLowerCase()) return errorResponse(422, 'This receipt is for another product')
  // A signature stays valid after a refund, so the current state must be read as well.
  const paid = `select from fakes.store_purchases where order_id = $1 and state = 'paid'`
  if ((await database.rows(paid, [order.orderId])).length === 0) return errorResponse(422, 'The order is not paid')

  try {
    const settle = 'select server.settle_purchase($1, $2, $3) as result'
    const [row] = await database.rows<{ result: unknown }>(settle, [userId, platform, order])
    return Response.json(row?.result)
  } catch (error) {
    // Turns the errors listed above into their responses.
    return rejectionResponse(error, rejections)
  }
}
