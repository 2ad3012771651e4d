/*
 * Tests purchases from payment to credit against one shared test world. A fake store, reached over
 * HTTP, issues and changes orders, and the receipts it returns go through verify-receipt-v2 as an
 * app would send them. Responses are parsed with the models of the application, so a change in
 * their format fails here too. The tests share wallets and run in order: the first one expects the
 * starting balance of the buyer, so nothing may be credited to that user before it.
 */
import { expect, it } from 'vitest'

import { readPaymentBreakdown } from '#/models/payment-breakdown'
import { ActivePromotionCampaignsModel } from '#/models/promotion-campaigns'
import { ActivePromotionCampaignsV2Model, checkSurface } from '#/models/promotion-campaigns-v2'
import { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

import { users } from '../seed/users'
import { clientOf, invoke, openTestWorld } from '../testing'

const world = await openTestWorld()
const [rich, poor] = await Promise.all([clientOf(world, 'rich@fans.test'), clientOf(world, 'poor@fans.test')])

/**
 * The HTTP status is merged with the fields of the JSON body, so that one toMatchObject can check
 * both.
 */
async function store(method: 'POST' | 'PATCH', body: object) {
  const request = new Request('http://local/fakes/store/purchases', { method, body: JSON.stringify(body) })
  const response = await world.fetch(request)
  return { status: response.status, ...(await response.json()) }
}

/**
 * Gives each purchase a phone of its own. The store refuses to sell a product again to a phone
 * that still owns it, so a fixed phone would make the second purchase of star500 fail.
 */
let phones = 0
const pay = (changes: object = {}): Promise<{ receipt: string }> =>
  store('POST', { phone: `phone ${++phones}`, productId: 'star500', owner: users.poor.id, state: 'paid', ...changes })

/**
 * The buyer matches the default owner in pay, so verify(receipt) alone is a request that should
 * succeed. A test overrides just the part it wants to be wrong.
 */
const defaults = { client: poor, userId: users.poor.id, productId: 'star500', platform: 'android' }

async function verify(receipt: string, changes: Partial<typeof defaults> = {}) {
  const { client, userId, productId, platform } = { ...defaults, ...changes }
  const body = { receipt, productId, user_id: userId, platform, format: 'google_play' }
  return invoke(client, 'verify-receipt-v2', body)
}

it('credits an order with the campaign’s bonus once, even if its receipt is sent concurrently', async () => {
  const { receipt } = await pay()
  const responses = await Promise.all(Array.from({ length: 10 }, () => verify(receipt)))
  // False sorts before true, so the one response that credited the order comes first, whichever
  // request won. Had two requests credited it, the second would land in repeated and fail the
  // check of replayed below.
  const [first, ...repeated] = responses
    .map(({ body }) => PurchaseSettlementResultModel.fromJson(body))
    .toSorted((one, other) => Number(one.replayed) - Number(other.replayed))
  // The wallet starts with 3 star candy: 3 + 500 = 503. The bonus is 25 + 262 = 287, where 262 is
  // half of 500 + 25, rounded down.
  expect(first).toMatchObject({
    replayed: false,
    baseStarAmount: 500n,
    baseBonusAmount: 25n,
    promotion: { state: 'GRANTED', promoBonusAmount: 262n },
    wallet: { star: 503n, bonus: 287n, cotton: 0n },
    currency: 'KRW',
    value: 7_500,
  })
  // Replays must report the operation of the first response and a balance that has not grown
  // again.
  for (const { replayed, operationId, wallet } of repeated) {
    expect([replayed, operationId, wallet.star]).toEqual([true, first!.operationId, 503n])
  }
})

// Without a profile there is no existing row for the concurrent requests to share, so this covers
// a different race than the test above.
it('credits a buyer without a profile whose receipt comes several times at once', async () => {
  const { bare } = users
  const { receipt } = await pay({ owner: bare.id })
  const buyer = { client: await clientOf(world, 'bare@fans.test'), userId: bare.id }
  const results = await Promise.all(Array.from({ length: 10 }, () => verify(receipt, buyer)))
  // Comparing sets shows that the ten requests ended in the same status, with none failing because
  // another was faster.
  expect(new Set(results.map(({ status }) => status))).toEqual(new Set([200]))
  expect(results.filter(({ body }) => !body.replayed)).toHaveLength(1)
})

it('credits no unpaid, refunded or forged order, and none that another user has paid', async () => {
  const { data: before } = await rich.rpc('get_wallet_summary')
  const pending = await pay({ state: 'pending' })
  const refunded = await pay()
  // The receipt was issued while the order was paid and does not change with the refund, so the
  // state has to be looked up again when it is verified.
  await store('PATCH', { receipt: refunded.receipt, state: 'cancelled' })
  // An undefined owner replaces the default in pay and is then dropped by JSON.stringify, so the
  // store receives an order without an owner.
  const [own, ownerless] = [await pay(), await pay({ owner: undefined })]
  const asRich = { client: rich, userId: users.rich.id }
  // Swaps the part before the first dot for another order and keeps the rest, so the signature no
  // longer fits the content.
  const forged = own.receipt.replace(
    /^[^.]+/,
    Buffer.from('{"orderId":"GPA.1","productId":"star500"}').toString('base64url'),
  )

  // Has to come before the check for 409 below: an order without an owner goes to the first user
  // who sends it, and must then be refused to the next.
  expect((await verify(ownerless.receipt)).status).toBe(200)
  // These requests start together and are awaited one by one. The name is part of the compared
  // value, so that a failure shows which case it was.
  const cases: Array<[string, ReturnType<typeof verify>, number]> = [
    ['pending', verify(pending.receipt), 422],
    ['refunded', verify(refunded.receipt), 422],
    ['forged', verify(forged, asRich), 422],
    ['no receipt', verify('receipt'), 422],
    ['unknown platform', verify(own.receipt, { platform: 'free' }), 400],
    ['another product', verify(own.receipt, { productId: 'star7000' }), 422],
    ['paid by another user', verify(own.receipt, asRich), 403],
    ['for another user', verify(own.receipt, { client: rich }), 403],
    ['signed out', verify(own.receipt, { client: await clientOf(world) }), 401],
  ]
  for (const [name, response, status] of cases) expect([name, (await response).status]).toEqual([name, status])
  expect(await verify(ownerless.receipt, asRich)).toMatchObject({ status: 409, body: { grant_confirmed: true } })
  expect((await rich.rpc('get_wallet_summary')).data.star).toBe(before.star)

  // An earlier rejection must not use up the receipt: the same one is credited once the order is
  // paid.
  await store('PATCH', { receipt: pending.receipt, state: 'paid' })
  expect((await verify(pending.receipt)).status).toBe(200)
})

it('returns the running campaign to all users, and the revenue only to operators', async () => {
  const fetchCampaigns = async (name: string, surface: object) => (await rich.rpc(name, surface)).data
  const home = ActivePromotionCampaignsV2Model.fromJson(
    await fetchCampaigns('get_active_promotion_campaigns_v2', { p_surface: 'HOME' }),
  )
  const badge = ActivePromotionCampaignsV2Model.fromJson(
    await fetchCampaigns('get_active_promotion_campaigns_v2', { p_surface: 'PAYMENT_BADGE' }),
  )
  const older = ActivePromotionCampaignsModel.fromJson(
    await fetchCampaigns('get_active_promotion_campaigns', { surface: 'STORE' }),
  )
  checkSurface(badge, 'PAYMENT_BADGE')
  // Both models describe one campaign: 15 tenths are a factor of 1.5, the same as 5_000 basis
  // points, or 50%, on top.
  expect(badge.items).toMatchObject([{ code: 'CANDY_BOOST_DAY', multiplierTenths: 15 }])
  expect(older.items).toMatchObject([{ code: 'CANDY_BOOST_DAY', extraBonusBps: 5_000 }])
  expect(home.campaignOwnedHomeBannerIds).toEqual([home.items[0]?.homeCreative?.bannerId])

  const period = { p_start: null, p_end: null, p_dimension: 'product' }
  // 42501 is the PostgreSQL code for insufficient privilege. The same call with the same period
  // then succeeds for the operator.
  expect((await rich.rpc('get_payment_breakdown', period)).error?.code).toBe('42501')
  const { data } = await (await clientOf(world, 'admin@fans.test')).rpc('get_payment_breakdown', period)
  expect(readPaymentBreakdown(data)[0]).toEqual({ key: 'STAR7000', payCount: 2n, revenueUsd: '143.98' })
})

it('sells a product again only after the purchase is consumed, even if a stale list still has it', async () => {
  // The phone is named here because the purchases below must meet on the same device.
  const { receipt } = await pay({ phone: 'mine' })
  expect(await pay({ phone: 'mine' })).toMatchObject({ status: 409, code: 'ITEM_ALREADY_OWNED' })
  // The order is consumed, but the store goes on listing it as paid, like a device with an
  // outdated list.
  await store('PATCH', { receipt, isConsumed: true, isStillListed: true })
  const listed = await world.fetch(new Request('http://local/fakes/store/purchases?phone=mine'))
  expect(await listed.json()).toMatchObject([{ receipt, state: 'paid' }])
  // Consuming it a second time fails, which proves that the listing is stale and the product is no
  // longer owned.
  expect(await store('PATCH', { receipt, isConsumed: true })).toMatchObject({ status: 409, code: 'ITEM_NOT_OWNED' })
  expect(await pay({ phone: 'mine' })).toMatchObject({ status: 201, state: 'paid', owner: users.poor.id })
})
