/*
 * Runs the ledger against a simulated phone and a local backend, from stored text up to candy on
 * the balance. The tests write localStorage directly, start the app or open the store, and then
 * compare the recorded purchases with what was shown and reported. The phone is reset before each
 * test and the app is ended after it, since both share the same storage.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { signInAs } from '#/backend/testing'
import { billing } from '#/platform/billing'

import { users } from '../../../../local-backend/seed/users'
import { delayOf, retryLater } from './grant-candy'
import { addPurchase, readPurchases, recordReports } from './ledger'
import { WEEK } from './progress'
import { newPurchase } from './purchase'
import { endApp, finished, openStore, payUnseen, phone, resetPhone, startApp, state } from './testing'

beforeEach(resetPhone)
afterEach(async () => {
  vi.restoreAllMocks()
  await endApp()
})

/** An entry of "receipt_queue_v1", as older versions have written it. */
const queued = (receipt: string, more = {}) => ({
  client_trace_id: 'android-3c469e9d6c5875d37a43f353d4f88e61fcf812c66eee3457465a40b0da4153e0',
  receipt,
  productId: 'star500',
  user_id: users.poor.id,
  platform: 'android',
  environment: 'sandbox',
  format: 'google_play',
  attempt: 2,
  createdAt: '2026-12-23T09:30:00.000',
  nextAt: Date.now() + 60_000,
  ...more,
})

test('the first start after an update finishes what older versions have stored', async () => {
  await signInAs('poor@fans.test')
  const { candy } = await state()

  // A payment that the buyer awaits, and one of a version that did not record this. The store lists neither.
  const first = await payUnseen()
  const second = await payUnseen('paid', users.poor.id, 'star1000')
  // Has the user and product of the first queued receipt, so the two merge into one record: the
  // sheet gives isEventPromised, the receipt gives the currency. Two records are expected below,
  // not three.
  const sheet = { user_id: users.poor.id, product: 'STAR500', since: Date.now(), told: 'unsettled' }
  localStorage.awaited_candy = JSON.stringify([{ ...sheet, is_event_promised: true }, 'odd', null])
  localStorage.receipt_queue_v1 = JSON.stringify([
    {},
    queued(first.receipt, { client_observed_currency: 'KRW', pending_intake: false }),
    queued(second.receipt, { productId: 'star1000' }),
  ])
  localStorage.seen_candy = 'no JSON'
  // With nothing listed by the store, both purchases can finish only through the sendAt of 0 that
  // the old lists give them.
  const list = vi.spyOn(billing, 'unconsumedPurchases').mockResolvedValue([])
  startApp()
  await expect.poll(readPurchases).toMatchObject([
    { state: 'completed', currency: 'KRW', isEventPromised: true, sendAt: null },
    { state: 'completed', sendAt: null },
  ])
  list.mockRestore()
  expect(await state()).toEqual(finished(candy + 1_500))
  expect(phone.shown).toHaveLength(2)

  // Candy that the buyer has seen. The store has not consumed the purchase; in the second case it was not reported.
  for (const isReported of [true, false]) {
    // A refused consume leaves the purchase granted and still listed by the store, which is where
    // its receipt is read from.
    const consume = vi.spyOn(billing, 'consume').mockResolvedValue(false)
    expect(await (await openStore()).buy()).toMatchObject({ settlement: { replayed: false } })
    const receipt = (await billing.unconsumedPurchases())[0]!.receipt
    consume.mockRestore()
    // Without this key the ledger is built from the old lists again. A receipt found only in
    // seen_candy starts without user and product, and the store's report fills them in.
    localStorage.removeItem('purchases')
    localStorage.removeItem('awaited_candy')
    localStorage.receipt_queue_v1 = JSON.stringify(isReported ? [] : [queued(receipt, { analytics_pending: true })])
    localStorage.seen_candy = JSON.stringify([receipt])
    const report = vi.fn(async () => true)
    startApp(report)
    await expect.poll(readPurchases).toMatchObject([{ state: 'completed', user: users.poor.id, product: 'star500' }])
    expect([report.mock.calls.length, phone.shown.length]).toEqual([isReported ? 0 : 1, 2])
  }
})

test('unreadable entries keep nobody from buying', async () => {
  await signInAs('poor@fans.test')
  for (const text of ['null', '[null]', '[{}]', 'no JSON']) {
    localStorage.purchases = text
    expect([text, await (await openStore()).buy()]).toMatchObject([text, { settlement: { baseStarAmount: 500n } }])
  }
})

test('retries with exponential back-off, and at once if the clock was set back', () => {
  let purchase = newPurchase({ user: 'mina', product: 'star100', state: 'paid', sendAt: 0 })
  // The delay is 4 s doubled per failed request: the sixth gives 4 * 32 = 128, and the seventh
  // would give 256 but is capped.
  for (const seconds of [4, 8, 16, 32, 64, 128, 128]) {
    purchase = { ...purchase, ...retryLater(purchase) }
    expect(delayOf(purchase)).toBe(seconds * 1_000)
  }
  // Now sendAt lies three hours and 128 s ahead, more than the longest delay, so it counts as due.
  vi.setSystemTime(Date.now() - 3 * 3_600_000)
  expect(delayOf(purchase)).toBe(0)
})

test('forgets purchases after a week, but none whose candy or report is missing', async () => {
  const product = 'star100'
  await addPurchase(newPurchase({ user: 'mina', product, state: 'paying', isAwaited: true }))
  await addPurchase(newPurchase({ user: 'mina', product, state: 'pending', receipt: 'not paid', sendAt: 0 }))
  await addPurchase(newPurchase({ user: 'mina', product, state: 'completed', receipt: 'done' }))
  await addPurchase(newPurchase({ user: 'mina', product, state: 'completed', receipt: 'not reported', sendAt: 0 }))
  await addPurchase(newPurchase({ user: 'mina', product, state: 'paid', receipt: 'paid', sendAt: 0 }))
  expect(await recordReports([])).toHaveLength(5)
  // Past the week, an open sheet and a pending payment go even with sendAt set; later states stay
  // while sendAt is not null.
  vi.setSystemTime(Date.now() + WEEK)
  expect(await recordReports([])).toMatchObject([{ receipt: 'not reported' }, { receipt: 'paid' }])
})
