import { randomInt } from 'node:crypto'

import { Hono } from 'hono'

import { objectOf } from '../server/body'
import type { FakeServiceWorld } from '../server/fake-service'
import { receipts } from './store/receipts'

// The store has not heard of every product that we sell.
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
 * The phone's store, as the payment sheet of a browser needs it. `phone` is any text that this browser keeps.
 *
 * - `GET /products?ids=star100,star500`: those it knows, with their prices
 * - `GET /purchases?phone=…`: what the phone has paid or ordered and not consumed yet, as far as its list is up to date
 * - `POST /purchases` `{ phone, productId, owner, state }`: pays ("paid") or orders ("pending")
 * - `PATCH /purchases` `{ receipt, isConsumed: true }`: the product can be bought again; once more, and it is not owned
 * - `PATCH /purchases` `{ receipt, isStillListed: true }`: the list goes on naming a purchase that is consumed
 * - `PATCH /purchases` `{ receipt, state }`: an order is "paid" or "cancelled", a payment goes back ("cancelled")
 */
export function routes({ database }: FakeServiceWorld): Hono {
  const store = new Hono()

  store.get('/products', (context) => {
    const known = (context.req.query('ids') ?? '').split(',').filter((id) => prices.has(id))
    const products = known.map((id) => ({ id, rawPrice: prices.get(id)!, currencyCode: currency }))
    return context.json(products.map((one) => ({ ...one, price: `₩${one.rawPrice.toLocaleString('en')}` })))
  })

  store.get('/purchases', async (context) => {
    const held = `select ${purchase} from fakes.store_purchases
      where phone = $1 and (is_still_listed or not is_consumed) and state <> 'cancelled' order by bought_at`
    return context.json(await database.rows(held, [context.req.query('phone')]))
  })

  store.post('/purchases', async (context) => {
    const { phone, productId, owner = null, state } = (await objectOf(context.req.raw)) as Record<string, string>
    const price = prices.get(productId ?? '')
    if (!price) return context.json({ code: 'ITEM_UNAVAILABLE', message: `The store has no "${productId}"` }, 404)
    const orderId = `GPA.${[4, 4, 4, 5].map((digits) => randomInt(10 ** (digits - 1), 10 ** digits)).join('-')}`
    const order = { orderId, productId: productId!, owner, price, currency, boughtAt: new Date().toISOString() }
    const [made] = await database.rows(
      `insert into fakes.store_purchases (order_id, receipt, phone, product_id, owner, state, bought_at)
      values ($1, $2, $3, $4, $5, $6, $7) on conflict do nothing returning ${purchase}`,
      [orderId, receipts.sign(order), phone, productId, owner, state, order.boughtAt],
    )
    if (!made) return context.json({ code: 'ITEM_ALREADY_OWNED', message: 'This phone holds the product' }, 409)
    return context.json(made, 201)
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
    if (!changed) return context.json({ code: 'ITEM_NOT_OWNED', message: 'Nothing was paid for this receipt' }, 409)
    return context.json(changed)
  })
  return store
}
