import { receipts } from '../fakes/store/receipts'
import { refusalOf, refuse, type EdgeFunction, type Refusals } from '../server/edge-function'

const refusals: Refusals = {
  paid_by_another: [403, 'Somebody else has paid this'],
  granted_to_another: [409, 'Somebody else has got the candy for this', { grant_confirmed: true }],
  no_product: [422, 'There is no such product'],
}

/** Gives the candy for a payment that the phone's store confirms: once, however often the receipt comes. */
export const handle: EdgeFunction = async ({ body, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const { receipt, productId, platform, user_id } = body
  if (typeof receipt !== 'string' || typeof productId !== 'string') {
    return refuse(400, 'receipt and productId must be texts')
  }
  if (platform !== 'android' && platform !== 'ios') return refuse(400, 'platform must be android or ios')
  if (user_id !== userId) return refuse(403, 'A purchase is credited to the signed-in person')

  const order = receipts.read(receipt)
  if (!order) return refuse(422, 'The store has not signed this receipt')
  if (order.productId !== productId.toLowerCase()) return refuse(422, 'This receipt is for another product')
  const paid = `select from fakes.store_purchases where order_id = $1 and state = 'paid'`
  if ((await database.rows(paid, [order.orderId])).length === 0) return refuse(422, 'The store has not been paid')

  try {
    const settle = 'select server.settle_purchase($1, $2, $3) as answer'
    const [row] = await database.rows<{ answer: unknown }>(settle, [userId, platform, order])
    return Response.json(row?.answer)
  } catch (error) {
    return refusalOf(error, refusals)
  }
}
