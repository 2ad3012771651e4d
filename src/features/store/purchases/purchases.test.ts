/*
 * Plays whole purchases through `buy`, from the tap to the consumed receipt, with scripted answers
 * of the payment sheet and the server. A test sets `phone.onSheet` and `phone.network` first, then
 * taps, and compares the result with `state()` and with `phone.shown`, which collects what a buyer
 * is told who no longer waits. A script stays in force until it is replaced, so the order of the
 * assignments and taps within a test matters. Balances are compared with `before`, which is read
 * anew for every test and moved on by some of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { currentUserId, signOut } from '#/backend/session'
import { signInAs } from '#/backend/testing'
import { pause } from '#/core/pause'
import { billing, type StorePurchase } from '#/platform/billing'

import { users } from '../../../../local-backend/seed/users'
import { purchaseProgressProvider } from './progress'
import {
  changeAtStore,
  endApp,
  finished,
  kill,
  lose,
  never,
  openStore,
  pass,
  payUnseen,
  phone,
  resetPhone,
  soon,
  startApp,
  state,
} from './testing'

/**
 * Matched with `toMatchObject`, which ignores further fields: it accepts a first grant and a
 * replayed one alike. Where the difference matters, use `freshCandy` or check the balance as well.
 */
const candy = { settlement: { baseStarAmount: 500n } }
const freshCandy = { settlement: { baseStarAmount: 500n, replayed: false } }
/**
 * Builds a new response at each call, because the body of a `Response` can be read only once.
 * Without a `body` the server says nothing but the status.
 */
const respond = (status: number, body = {}) => Response.json(body, { status })

/**
 * The candy of the buyer before the test. Expected balances are sums on top of it, so they do not
 * depend on what the account holds at first.
 */
let before = 0

// The balance is read last, because `state()` answers for whoever is signed in.
beforeEach(async () => {
  resetPhone()
  await signInAs('poor@fans.test')
  before = (await state()).candy
})
afterEach(async () => {
  // The spies go first, so that the application ends with the real `billing`.
  vi.restoreAllMocks()
  await endApp()
})

/** The phases of the product after so many milliseconds. Only during "paying" a cover blocks the screen. */
function phasesAfter(...times: readonly number[]): unknown[] {
  // The array is returned empty and filled by the timers while the test awaits `buy()`. So call
  // this right before the tap, and compare the array only after the tap has ended.
  const phases: unknown[] = []
  for (const time of times) setTimeout(() => phases.push(purchaseProgressProvider.getState().phases.star500), time)
  return phases
}

test('the product can be bought again at once, however the payment sheet ends', async () => {
  const { buy } = await openStore()
  expect(await buy()).toMatchObject(freshCandy)
  phone.onSheet = () => 'cancel'
  expect(await buy()).toBe('cancelled')
  phone.onSheet = () => 'error'
  expect(await buy()).toBe('failed')
  phone.onSheet = () => 'silence'
  // One look on either side of the moment when the cover goes: the tap is still unanswered after
  // 15 seconds, but no longer blocks the screen.
  const phases = phasesAfter(5_000, 15_000)
  expect(await buy()).toBe('paying')
  expect(phases).toEqual(['paying', 'settling'])
  // The payment is made first, then the sheet stays silent. The tap can learn of the money only
  // from the store's list.
  phone.onSheet = async () => (await payUnseen(), 'silence')
  expect(await buy()).toMatchObject(freshCandy)
  phone.onSheet = () => 'paid'
  expect(await buy()).toMatchObject(freshCandy)
  // Three of the six taps were paid, the first and the last two: 3 × 500 = 1,500. Polled, since
  // the clearing up may go on after `buy()` has answered.
  await expect.poll(state).toEqual(finished(before + 1_500))
  // Every buyer stayed for the answer, so nothing may be shown a second time.
  expect(phone.shown).toEqual([])
})

test('every response of the server leads to one grant', async () => {
  let requests = 0
  // Lets `network` answer the first request and sends the later ones through. `requests++`
  // compares the old value, so the first request sees 0 and the counter then stands at 1.
  const first =
    (network: typeof pass): typeof pass =>
    (send, body) =>
      requests++ === 0 ? network(send, body) : send()
  // Name, network, result of the tap and number of requests. The last two cases do not go through
  // `first`, so nothing counts their requests: their 0 does not mean that none was sent.
  const cases: Array<[string, typeof pass, unknown, number]> = [
    ['503, then 200', first(() => respond(503)), { settlement: { replayed: false } }, 2],
    [
      'a lost response, then 200',
      first(async (send) => (await send(), lose())),
      { settlement: { replayed: true, replayCausedByRetry: true } },
      2,
    ],
    ['401, then 200', first(() => respond(401)), { settlement: { replayed: false } }, 2],
    [
      '403 of a gateway, then 200',
      first(() => new Response('Forbidden', { status: 403 })),
      { settlement: { replayed: false } },
      2,
    ],
    ['409 without a grant, then 200', first(() => respond(409)), { settlement: { replayed: false } }, 2],
    ['409 with a grant', async (send) => (await send(), respond(409, { grant_confirmed: true })), 'grantedBefore', 0],
    ['the older form', async (send) => (await send(), respond(200, { success: true })), 'grantedBefore', 0],
  ]
  const { buy } = await openStore()
  for (const [index, [name, network, result, expectedRequests]] of cases.entries()) {
    // The counter is shared by all cases. Without the reset `first` would let the first request of
    // the next case through as well.
    requests = 0
    phone.network = network
    // The name is compared along with the result only so that a failure tells which case it was.
    expect([name, await buy()]).toMatchObject([name, result])
    // The cases share one account, so the grants add up: 500 after the first, 7 × 500 = 3,500
    // after the last. A double grant in one case would show here.
    await expect.poll(async () => [name, await state()]).toEqual([name, finished(before + 500 * (index + 1))])
    expect([name, requests]).toEqual([name, expectedRequests])
  }
})

test('a rejected purchase blocks its own product only', async () => {
  const { buy } = await openStore()
  for (const status of [400, 403, 422]) {
    // A new id gives a store without the refused purchase of the round before, which would still
    // be listed and block the product.
    localStorage.storePhone = crypto.randomUUID()
    phone.network = () => respond(status)
    expect([status, await buy()]).toEqual([status, 'refused'])
    expect([status, await buy()]).toEqual([status, 'refused'])
    // A refused purchase is not consumed: the store keeps listing it, and no candy has come.
    expect(await state()).toMatchObject({ candy: before, unconsumed: 1 })
    phone.network = pass
    expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
    // The 100 for the other product are in the balance now, so the next round needs a new starting
    // point.
    before = (await state()).candy
  }
})

test('a tap waits until the store has consumed the purchase before', async () => {
  // Taken before the spy is set: within the mock, `billing.consume` would be the spy itself.
  const { consume } = billing
  vi.spyOn(billing, 'consume').mockImplementationOnce(async (receipt) => (await pause(3_000), consume(receipt)))
  const { buy } = await openStore()
  expect(await buy()).toMatchObject(candy)
  expect(await buy()).toMatchObject(candy)
  // `candy` would also match a replay of the first purchase. Only the 1,000 prove that the second
  // tap sold something.
  await expect.poll(state).toEqual(finished(before + 1_000))
})

test('what the store does not consume can be bought again after a restart', async () => {
  // The store answers that it has not consumed the purchase. It stays `granted`, whose `onTap` is
  // `restartNeeded`.
  const consume = vi.spyOn(billing, 'consume').mockResolvedValue(false)
  const { buy } = await openStore()
  expect(await buy()).toMatchObject(candy)
  expect(await buy()).toBe('restartNeeded')
  consume.mockRestore()
  expect(await (await openStore()).buy()).toMatchObject(candy)
  await expect.poll(state).toEqual(finished(before + 1_000))
})

test('while the server is silent a payment is not called a failure, and its candy comes later', async () => {
  const { buy } = await openStore()
  phone.network = never
  const phases = phasesAfter(5_000, 15_000)
  expect(await buy()).toBe('paid')
  expect(phases).toEqual(['paying', 'settling'])
  // The elements are evaluated from left to right, so the confirmations are counted after the tap.
  // Still 1 means that the second tap was answered without asking the buyer again.
  expect([await buy(), phone.confirmations]).toEqual(['paid', 1])
  expect(await state()).toMatchObject({ candy: before, unconsumed: 1, unfinished: 1 })
  // An empty list of the store proves nothing.
  const list = vi.spyOn(billing, 'unconsumedPurchases').mockResolvedValue([])
  // `resultOfTap` goes on blocking an unlisted purchase if it is the buyer's own, `paid` and
  // younger than `WEEK`.
  expect([await buy(), phone.confirmations]).toEqual(['paid', 1])
  list.mockRestore()
  phone.network = pass
  // The last requests from before are still pending. The user does nothing.
  await soon(pause(150_000))
  await expect.poll(state).toEqual(finished(before + 500))
  expect(phone.shown).toMatchObject([candy])
  expect(await buy()).toMatchObject(candy)
})

test('an unknown error of the sheet is not called a failure, and the candy comes once the store lists the payment', async () => {
  // What happens after the tap, paired with how the store's list fails: by an error while the
  // application stays open, or by being empty across a new start.
  const cases: Array<[next: () => unknown, list: () => Promise<StorePurchase[]>]> = [
    [() => {}, lose],
    [startApp, async () => []],
  ]
  for (const [next, list] of cases) {
    const { buy } = await openStore()
    const store = vi.spyOn(billing, 'unconsumedPurchases')
    // The order counts: the money is paid, then the list breaks, then the sheet fails. If the list
    // broke later, the tap could still find the payment.
    phone.onSheet = async () => (await payUnseen(), store.mockImplementation(list), lose())
    expect(await buy()).toBe('paying')
    next()
    // The list works again after 120 seconds, and the test waits 130: the payment has to be found
    // in the last ten.
    setTimeout(() => store.mockRestore(), 120_000)
    // The user does nothing.
    await soon(pause(130_000))
  }
  await expect.poll(state).toMatchObject({ candy: before + 1_000, unconsumed: 0, unfinished: 0 })
  expect(phone.shown).toMatchObject([candy, candy])
})

test('nothing is sold while the store cannot be asked about earlier payments', async () => {
  const { buy } = await openStore()
  const list = vi.spyOn(billing, 'unconsumedPurchases')
  phone.onSheet = async () => (await payUnseen(), list.mockImplementation(lose), lose())
  expect([await buy(), await buy(), phone.confirmations]).toEqual(['paying', 'paying', 1])
  vi.stubGlobal('navigator', { onLine: false })
  expect([await buy('star100'), phone.confirmations]).toEqual(['offline', 1])
  vi.stubGlobal('navigator', { onLine: true })
  // Without an earlier payment the user reads of none.
  expect([await buy('star100'), phone.confirmations]).toEqual(['notReady', 1])
  list.mockRestore()
  // The list works again and the tap finds the unseen payment. The confirmations stay at 1, so
  // this candy is the one paid for earlier.
  expect([await buy(), phone.confirmations]).toMatchObject([candy, 1])
})

test('what changes while the user confirms is checked before the sheet opens', async () => {
  const { buy } = await openStore()
  const { unconsumedPurchases } = billing
  const list = vi.spyOn(billing, 'unconsumedPurchases').mockImplementation(lose)
  // The first question to the store is answered, every later one fails. The spy is set after
  // `openStore()`, so that opening the store does not use up the one good answer.
  list.mockImplementationOnce(unconsumedPurchases)
  expect([await buy(), phone.confirmations, phone.sheets]).toEqual(['notReady', 1, 0])

  // The payment is made while the first list, still empty, is on its way. The check after the
  // confirmation finds it, hence a second confirmation but still no sheet.
  list.mockImplementation(unconsumedPurchases).mockImplementationOnce(async () => (await payUnseen(), []))
  expect([await buy(), phone.confirmations, phone.sheets]).toMatchObject([candy, 2, 0])
})

test('another product can be bought while the server is silent about the first one', async () => {
  const { buy } = await openStore()
  let first = Promise.resolve<unknown>(undefined)
  // Resolves once the receipt of `star500` is on its way. Without this the second tap could come
  // before the server has been asked about the first.
  await new Promise<void>((isSent) => {
    phone.network = (send, { productId }) => (productId === 'star500' ? (isSent(), never()) : send())
    first = buy()
  })
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  expect(await first).toBe('paid')
})

test('an earlier payment that the user does not know of is credited or named before they confirm another', async () => {
  await payUnseen()
  phone.network = () => respond(500)
  const { buy } = await openStore()
  // The earlier payment is the buyer's own, `paid`, not awaited and younger than `FIVE_MINUTES`:
  // that is what `resultOfTap` calls `crediting` for another product. Nobody was asked to confirm.
  expect([await buy('star100'), phone.confirmations]).toEqual(['crediting', 0])
  phone.network = pass
  await soon(pause(10_000))
  await expect.poll(state).toMatchObject({ candy: before + 500, unconsumed: 0, unfinished: 0 })
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  expect(phone.shown).toMatchObject([candy])
})

test('a buyer who was promised candy that does not come reads so once, also after a restart', async () => {
  let { buy } = await openStore()
  // The first round stays in the same run of the application, the second restarts it between the
  // payment and the refusal.
  for (const restart of [() => {}, openStore]) {
    phone.network = () => respond(500)
    expect(await buy()).toBe('paid')
    phone.network = () => respond(422)
    await restart()
    await soon(pause(20_000))
    await openStore()
    // The store has been opened once more by now, and the refusal must not be repeated.
    expect(phone.shown).toEqual(['refused'])

    phone.shown = []
    phone.network = pass
    ;({ buy } = await openStore())
    // `refused` is not the end: a later grant still leads to `granted`, and the buyer is told.
    await expect.poll(() => phone.shown).toMatchObject([candy])
    phone.shown = []
  }
})

test('a buyer whose account was deleted during the payment reads once that the store refunds it', async () => {
  const { buy } = await openStore()
  phone.network = () => respond(500)
  expect(await buy()).toBe('paid')
  // The reason makes the difference: a 403 without it ends as `refused`.
  phone.network = () => respond(403, { reason: 'ACCOUNT_DELETED' })
  await soon(pause(20_000))
  expect([phone.shown, currentUserId()]).toEqual([['accountDeleted'], null])

  localStorage.storePhone = crypto.randomUUID()
  await signInAs('poor@fans.test')
  expect(await buy()).toBe('accountDeleted')
  // The second buyer stayed for the answer, so the one result shown is still that of the first
  // round.
  expect([phone.shown.length, (await billing.unconsumedPurchases()).length]).toEqual([1, 1])
})

test('a receipt that the server never settles blocks its own product only', async () => {
  await payUnseen()
  phone.network = (send, { productId }) => (productId === 'star500' ? respond(500) : send())
  const { buy } = await openStore()
  expect(await buy('star100')).toBe('crediting')
  // Six minutes are 360,000 ms, more than the 300,000 of `FIVE_MINUTES`: the old payment stops
  // holding up other products, but still blocks its own.
  vi.setSystemTime(Date.now() + 6 * 60_000)
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  expect(await buy()).toBe('paid')
})

test('a failure is not called one while an earlier payment for the product has no result', async () => {
  const { buy } = await openStore()
  phone.onSheet = () => 'silence'
  expect(await buy()).toBe('paying')
  // An error of the sheet alone would be `failed`, as `star100` shows. For `star500` the silent
  // sheet before it is still unexplained, so the answer stays open.
  phone.onSheet = () => 'error'
  expect([await buy(), await buy('star100')]).toEqual(['paying', 'failed'])

  phone.onSheet = () => 'paid'
  expect(await buy()).toMatchObject(candy)
  phone.onSheet = () => 'error'
  expect(await buy()).toBe('failed')
})

test('a buyer who is signed out after paying gets the result at the next sign-in, another user does not', async () => {
  const { buy } = await openStore()
  phone.network = async () => (await signOut(), respond(401))
  expect(await buy()).toBe('signedOut')
  phone.network = pass
  await signInAs('poor@fans.test')
  await expect.poll(state).toEqual(finished(before + 500))
  expect(phone.shown).toMatchObject([candy])

  // The response comes after another user has signed in.
  phone.network = async (send) => {
    // The request goes through before the user changes, so the server has granted the candy
    // although its buyer is gone when the response arrives.
    const response = await send()
    await signOut()
    await signInAs('rich2@fans.test')
    return response
  }
  expect(await buy()).toBe('cancelled')
  await expect.poll(currentUserId).toBe(users.rich2.id)
  expect(phone.shown).toHaveLength(1)
  phone.network = pass
  await signOut()
  await signInAs('poor@fans.test')
  await soon(pause(5_000))
  expect(phone.shown).toMatchObject([candy, candy])
  expect(await state()).toMatchObject({ candy: before + 1_000, unconsumed: 0, unfinished: 0 })
})

test('a consumed purchase that the store goes on listing is not shown again and blocks nobody', async () => {
  const first = await payUnseen()
  // Set before the store is opened, so that the spy records the listener which the application
  // registers. The sheet below calls it to report the old purchase during a new tap.
  const onPurchase = vi.spyOn(billing, 'onPurchase')
  const { buy } = await openStore()
  await expect.poll(state).toEqual(finished(before + 500))
  await changeAtStore(first, { isStillListed: true })
  expect(await billing.unconsumedPurchases()).toHaveLength(1)
  phone.onSheet = () => (onPurchase.mock.lastCall?.[0](first), 'silence')
  expect(await buy()).toBe('paying')
  // The buyer still awaits the second payment when the first one is listed again.
  await openStore()
  expect(phone.shown).toMatchObject([candy])

  phone.onSheet = () => 'paid'
  await signOut()
  await signInAs('rich2@fans.test')
  // The old purchase is `completed`, which has no `onTap`: `resultOfTap` lets the tap pass before
  // it asks whose purchase it was.
  expect(await startApp().buy()).toMatchObject(freshCandy)
})

test('killed at any moment between payment and grant, the next start grants once and shows the receipt once', async () => {
  let report: () => Promise<unknown>
  const moments: Array<[string, () => unknown]> = [
    ['before the store reports the payment', async () => (await payUnseen(), kill(), 'cancel')],
    ['before the server has the receipt', () => ((phone.network = () => (kill(), never())), 'paid')],
    ['before the response comes', () => ((phone.network = async (send) => (await send(), kill(), never())), 'paid')],
    ['before the report is stored', () => ((report = () => (kill(), never())), 'paid')],
  ]
  for (const [index, [moment, onSheet]] of moments.entries()) {
    report = async () => true
    // The wrapper looks up `report` at each call. Passing `report` itself would fix the first
    // function, and the last moment could not replace it while the sheet is open.
    const { buy } = await openStore(() => report())
    phone.onSheet = onSheet
    await buy()
    phone.network = pass
    startApp()
    await expect.poll(async () => [moment, await state()]).toEqual([moment, finished(before + 500 * (index + 1))])
  }
  // The last one was the result of the tap, before the app was killed.
  expect(phone.shown).toMatchObject([candy, candy, candy])
})

test('a report that could not be stored is sent again silently, and ends no new tap', async () => {
  let reports = 0
  // The first report is answered with false, the second with true.
  const { buy } = await openStore(async () => ++reports > 1)
  expect(await buy()).toMatchObject(candy)
  await soon(pause(1_000))
  phone.network = () => respond(500)
  // The sheet stays open for 20 seconds, so that sending the old receipt again falls into a new
  // tap for the same product. That tap must still end by its own `cancel`.
  phone.onSheet = async () => (await pause(20_000), (phone.network = pass), 'cancel')
  expect(await buy()).toBe('cancelled')
  await soon(pause(20_000))
  expect([reports, phone.shown]).toEqual([2, []])
  expect(await state()).toMatchObject({ candy: before + 500, unfinished: 0 })
})

test('no user gets the candy that another user has paid', async () => {
  const { buy } = await openStore()
  phone.network = async () => {
    await signOut()
    await signInAs('rich2@fans.test')
    return never()
  }
  const start = Date.now()
  expect(await buy()).toBe('cancelled')
  await expect.poll(currentUserId).toBe(users.rich2.id)
  // The tap ends because the user has changed, without waiting for the request that gets no
  // response.
  expect(Date.now() - start).toBeLessThan(10_000)
  phone.network = pass
  // `before` belongs to the first user, so the second one needs a balance of their own.
  const others = (await state()).candy
  // The store lists the first user's purchase: only its product has to wait.
  expect(await buy()).toBe('ownedByOther')
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  expect(await state()).toMatchObject({ candy: others + 100, unconsumed: 1 })

  // The request without a response times out.
  await soon(pause(30_000))
  await signOut()
  await signInAs('poor@fans.test')
  await expect.poll(state).toEqual(finished(before + 500))
})

test('a payment that takes days is credited when it is complete, with the app open or at the next start', async () => {
  const { buy } = await openStore()
  phone.onSheet = () => 'pending'
  expect(await buy()).toBe('pending')
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  await expect.poll(state).toMatchObject({ candy: before, unconsumed: 1, unfinished: 1 })

  // While the sheet for `star100` is open, the store reports the older order as paid. It must be
  // credited without being taken for the answer to this tap.
  phone.onSheet = () => ({ receipt: order!.receipt, state: 'paid' })
  expect(await buy('star100')).toBe('cancelled')
  await expect.poll(state).toEqual(finished(before + 500))
  expect(phone.shown).toMatchObject([candy])

  // What the server says of an unpaid order holds up no other product.
  const second = await payUnseen('pending')
  phone.network = (send, { productId }) => (productId === 'star500' ? never() : send())
  phone.onSheet = () => 'paid'
  expect(await (await openStore()).buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  // Accounts for `star100`, so that the 1,000 at the end stand for the two orders of `star500`.
  before += 100
  phone.network = pass
  startApp()
  await soon(pause(1_000))
  expect(await state()).toMatchObject({ unconsumed: 1, unfinished: 1 })
  await changeAtStore(second, { state: 'paid' })
  startApp()
  await expect.poll(state).toEqual(finished(before + 1_000))
  expect(phone.shown).toMatchObject([candy, candy])
})

test.each<[string, number, object]>([
  ['success', 200, { success: true }],
  ['a duplicate', 409, { code: 'DUPLICATE_RECEIPT' }],
])('an unpaid order that the server calls %s is credited when it is paid', async (_, status, body) => {
  const { buy } = await openStore()
  phone.onSheet = () => 'pending'
  // The answer is made up without passing the request on, so no candy has been granted. The order
  // must stay open whatever the server calls it.
  phone.network = () => respond(status, body)
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  phone.network = pass
  await changeAtStore(order!, { state: 'paid' })
  startApp()
  await expect.poll(state).toEqual(finished(before + 500))
})

test('a product whose order was cancelled in the shop can be bought at once', async () => {
  const { buy } = await openStore()
  phone.onSheet = () => 'pending'
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  // An order that was never paid blocks only as long as the store lists it; the week of patience
  // holds for `paid` alone.
  await changeAtStore(order!, { state: 'cancelled' })
  phone.onSheet = () => 'paid'
  expect(await buy()).toMatchObject(candy)
})

test('a tap that brings in an older payment for the product opens no sheet', async () => {
  const { buy } = await openStore()
  // Paid after the store was opened, so it is the tap that has to find it.
  await payUnseen()
  expect(await buy()).toMatchObject(candy)
  await soon(pause(1_000))
  expect([phone.confirmations, phone.sheets]).toEqual([0, 0])

  phone.onSheet = () => 'pending'
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  await changeAtStore(order!, { state: 'paid' })
  // The one sheet is that of the pending order. The second tap takes its candy and opens none.
  expect([await buy(), phone.sheets]).toMatchObject([candy, 1])
})
