import { randomInt } from 'node:crypto'

import { Hono } from 'hono'

import { objectOf } from '../server/body'
import type { FakeServiceWorld } from '../server/fake-service'
import { receipts } from './store/receipts'

// Not all products of the database are registered in the app store.
const prices = new Map([
  ['star100', 1_500],
  ['star500', 7_500],
  ['star1000', 15_000],
  ['star3000', 44_000],
  ['star7000', 99_000],
])
const currency = 'KRW'

const purchase = 'receipt, order_id as "orderId", product_id as "productId", owner, state'

/**
 * The app store, for the payment simulator of the browser. `phone` is any id that the browser stores.
 *
 * - `GET /products?ids=star100,star500`: the registered ones of these products, with their prices
 * - `GET /purchases?phone=…`: the paid or pending purchases of the device that are not consumed
 * - `POST /purchases` `{ phone, productId, owner, state }`: buys a product. The state is "paid" or "pending"
 * - `PATCH /purchases` `{ receipt, isConsumed: true }`: consumes a purchase, so that the product can be bought again.
 *   Fails the second time
 * - `PATCH /purchases` `{ receipt, isStillListed: true }`: simulates a stale list, which contains a consumed purchase
 * - `PATCH /purchases` `{ receipt, state }`: a pending purchase is "paid" or "cancelled", a paid one refunded
 *   ("cancelled")
 */
export function routes({ database }: FakeServiceWorld): Hono {
  const store = new Hono()

  store.get('/products', (context) => {
    const ids = (context.req.query('ids') ?? '').split(',').filter((id) => prices.has(id))
    const products = ids.map((id) => ({ id, rawPrice: prices.get(id)!, currencyCode: currency }))
    return context.json(products.map((one) => ({ ...one, price: `₩${one.rawPrice.toLocaleString('en')}` })))
  })

  store.get('/purchases', async (context) => {
    const unconsumed = `select ${purchase} from fakes.store_purchases
      where phone = $1 and (is_still_listed or not is_consumed) and state <> 'cancelled' order by bought_at`
    return context.json(await database.rows(unconsumed, [context.req.query('phone')]))
  })

  store.post('/purchases', async (context) => {
    const { phone, productId, owner = null, state } = (await objectOf(context.req.raw)) as Record<string, string>
    const price = prices.get(productId ?? '')
    if (!price) return context.json({ code: 'ITEM_UNAVAILABLE', message: `The store has no "${productId}"` }, 404)
    const orderId = `GPA.${[4, 4, 4, 5].map((digits) => randomInt(10 ** (digits - 1), 10 ** digits)).join('-')}`
    const order = { orderId, productId: productId!, owner, price, currency, boughtAt: new Date().toISOString() }
    const [inserted] = await database.rows(
      `insert into fakes.store_purchases (order_id, receipt, phone, product_id, owner, state, bought_at)
      values ($1, $2, $3, $4, $5, $6, $7) on conflict do nothing returning ${purchase}`,
      [orderId, receipts.sign(order), phone, productId, owner, state, order.boughtAt],
    )
    if (!inserted) return context.json({ code: 'ITEM_ALREADY_OWNED', message: 'The product is not consumed' }, 409)
    return context.json(inserted, 201)
  })

  store.patch('/purchases', async (context) => {
    const { receipt, state, isConsumed, isStillListed } = await objectOf(context.req.raw)
    const [changed] = await database.rows(
      `update fakes.store_purchases set state = coalesce($2, state), is_consumed = coalesce($3, is_consumed),
        is_still_listed = coalesce($4, is_still_listed)
      where receipt = $1 and state <> 'cancelled' and ($3::boolean is null or state = 'paid' and not is_consumed)
      returning ${purchase}`,
      [receipt, state, isConsumed, isStillListed],
    )
    if (!changed)
      return context.json({ code: 'ITEM_NOT_OWNED', message: 'The purchase cannot be changed like this' }, 409)
    return context.json(changed)
  })
  return store
}
