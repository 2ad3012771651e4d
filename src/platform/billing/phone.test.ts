/*
 * Runs the Google Play implementation against a fake plug-in whose answers the tests steer through
 * `store`. Calls go from `billing` to the fake's methods, and answers come back as promises or,
 * for purchases, as events sent with `sendEvent`. Fake timers let the tests pass long timeouts
 * without waiting. `store` and the imported module are shared and not reset between tests, so the
 * order matters: the first test sets `responds` back to true, and the one about discounts needs
 * that.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { fakePhone } from '../testing'

/**
 * The code is a property beside the message, because `openSheet` reads both: the text through
 * `String(error)`, the code directly.
 */
const rejectWith = (message: string, code?: string) => Promise.reject(Object.assign(new Error(message), { code }))
const neverSettle = () => new Promise<never>(() => {})

/** The state and the behaviour of the fake Google Play. */
const store = {
  responds: true,
  purchases: [] as object[],
  /** The product and the user of the open payment sheet. */
  sheet: {},
  /** Returns the result of the payment sheet. */
  closeSheet: neverSettle as () => Promise<void>,
  /** The token that cannot be consumed. */
  failing: '',
  /** The token that was consumed before. */
  consumed: '',
  acknowledged: [] as string[],
}

const price = (won: number) => ({
  formatted_price: `₩${won}`,
  price_amount_micros: won * 1_000_000,
  price_currency_code: 'KRW',
})

/** The plug-in keeps only one call to consume. A second one replaces the first, which then never settles. */
let pendingCall: object | undefined

const { sendEvent } = fakePhone('android', {
  App: {},
  PurchasePlugin: {
    init: () => undefined,
    getAvailableProducts: ({ inAppSkus }: { inAppSkus: string[] }) => {
      if (!store.responds) return neverSettle()
      return {
        products: inAppSkus.map((productId) => {
          if (productId !== discounted.id) return { productId, ...price(1_500) }
          // The cheapest offer stands in the middle, so that taking the first or the last one
          // would fail: of 1500, 900 and 1200 the result must be 900.
          const offers = [1_500, 900, 1_200].map((won) => ({ ...price(won), offer_token: `for ${won}` }))
          return { productId, offers }
        }),
      }
    },
    getPurchases: () => {
      if (store.responds) setTimeout(() => sendEvent('setPurchases', { purchases: store.purchases }), 10)
    },
    buy({ productId, additionalData }: { productId: string; additionalData: object }) {
      store.sheet = { productIds: [productId], ...additionalData }
      return store.closeSheet()
    },
    async consumePurchase({ purchaseToken }: { purchaseToken: string }) {
      const call = {}
      pendingCall = call
      await Promise.resolve()
      // During the pause above a newer call may have taken the slot. Then this one hangs, so
      // overlapping calls get stuck unless `consume` queues them.
      if (pendingCall !== call) return neverSettle()
      if (purchaseToken === store.failing) throw new Error('no network')
      if (purchaseToken === store.consumed) await rejectWith('Item is not owned by the user.')
    },
    async acknowledgePurchase({ purchaseToken }: { purchaseToken: string }) {
      if (purchaseToken === store.consumed) await rejectWith('ITEM_NOT_OWNED: Item is not owned by the user.')
      store.acknowledged.push(purchaseToken)
    },
  },
})
/**
 * Imported only now, because the module registers its plug-in while it loads, and the fake should
 * be in place by then.
 */
const { billing } = await import('./phone')

const star = { id: 'star100', price: '₩1500', rawPrice: 1_500, currencyCode: 'KRW' }
const discounted = { id: 'star200', price: '₩900', rawPrice: 900, currencyCode: 'KRW', offer: 'for 900' }
/**
 * The data of the open sheet is spread last, so its `accountId` replaces the default 'buyer'.
 */
const bought = (purchaseToken: string, getPurchaseState: number) => ({
  ...{ purchaseToken, getPurchaseState, productIds: [star.id], orderId: null, accountId: 'buyer' },
  receipt: '{"all":"of it"}',
  ...store.sheet,
})

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('requests time out if Google Play does not respond, and the next ones can succeed', async () => {
  store.responds = false
  // `allSettled` handles both rejections before the clock moves, so neither counts as unhandled.
  const timedOut = Promise.allSettled([billing.products([star.id]), billing.unconsumedPurchases()])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await timedOut).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }])

  store.responds = true
  store.purchases = [bought('paid', 1), bought('pending', 2), bought('unspecified', 0)]
  expect(await billing.products([star.id])).toEqual([star])
  const unconsumed = billing.unconsumedPurchases()
  await vi.advanceTimersByTimeAsync(10)
  const common = { productId: star.id, owner: 'buyer' }
  expect(await unconsumed).toEqual([
    { receipt: 'paid', state: 'paid', ...common },
    { receipt: 'pending', state: 'pending', ...common },
  ])
})

test('onPurchase reports a late purchase, even if the payment sheet never settles', async () => {
  const reported: unknown[] = []
  billing.onPurchase((purchase) => void reported.push(purchase))
  void billing.openSheet(star, 'another buyer')
  await vi.advanceTimersByTimeAsync(600_000)
  sendEvent('purchasesUpdated', { purchases: [bought('late', 1)] })
  expect(reported).toEqual([{ receipt: 'late', state: 'paid', productId: star.id, owner: 'another buyer' }])
})

test('a product with discounts is shown and sold at its lowest price', async () => {
  expect(await billing.products([star.id, discounted.id])).toEqual([star, discounted])
  void billing.openSheet(discounted, 'buyer')
  // `openSheet` connects first and reaches `buy` some microtasks later, hence the polling.
  await expect.poll(() => store.sheet).toMatchObject({ productIds: [discounted.id], offerToken: discounted.offer })
})

test('openSheet resolves only for errors that exclude a payment, and rejects for all others', async () => {
  const errors: Array<[message: string, code: string | undefined, result: unknown]> = [
    ['USER_CANCELED', '1', 'cancelled'],
    ['ITEM_ALREADY_OWNED: Failure to purchase since item is already owned', '7', 'failed'],
    ['Activity not available to launch billing flow.', undefined, 'failed'],
    ['ERROR: Fatal error during the API action', '6', 'unknown'],
    ['SERVICE_DISCONNECTED: Play Store service is not connected', '-1', 'unknown'],
  ]
  // An error that has a code but no known name in its message, such as '6', must reject, since the
  // user may have paid.
  for (const [message, code, result] of errors) {
    store.closeSheet = () => rejectWith(message, code)
    expect([message, await billing.openSheet(star, 'buyer').catch(() => 'unknown')]).toEqual([message, result])
  }
})

test('concurrent calls of consume all settle, and a purchase that cannot be consumed is acknowledged', async () => {
  store.failing = 'second'
  store.consumed = 'third'
  // Without the queue the first call would be replaced, time out after 10 s and end as false. The
  // second fails and is acknowledged. The third fails twice, but ITEM_NOT_OWNED shows that it was
  // consumed before, so it counts as true.
  const results = Promise.all(['first', 'second', 'third'].map(billing.consume))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await results).toEqual([true, false, true])
  expect(store.acknowledged).toEqual(['second'])
})
