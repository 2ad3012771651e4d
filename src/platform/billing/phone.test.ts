import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { fakePhone } from '../testing'

const refuse = (message: string, code?: string) => Promise.reject(Object.assign(new Error(message), { code }))
const silence = () => new Promise<never>(() => {})

/** What the phone's store holds and does. */
const store = {
  answers: true,
  purchases: [] as object[],
  /** For what and for whom the sheet stands open, and what becomes of it. */
  sheet: {},
  close: silence as () => Promise<void>,
  cannotConsume: '',
  usedUp: '',
  acknowledged: [] as string[],
}

const price = (won: number) => ({
  formatted_price: `₩${won}`,
  price_amount_micros: won * 1_000_000,
  price_currency_code: 'KRW',
})

/** The plug-in keeps one call to consume: whoever asks next takes the place of the first, who never hears again. */
let consuming: object | undefined

const { tell } = fakePhone('android', {
  App: {},
  PurchasePlugin: {
    init: () => undefined,
    getAvailableProducts: ({ inAppSkus }: { inAppSkus: string[] }) => {
      if (!store.answers) return silence()
      return {
        products: inAppSkus.map((productId) => {
          if (productId !== discounted.id) return { productId, ...price(1_500) }
          const offers = [1_500, 900, 1_200].map((won) => ({ ...price(won), offer_token: `for ${won}` }))
          return { productId, offers }
        }),
      }
    },
    getPurchases: () => {
      if (store.answers) setTimeout(() => tell('setPurchases', { purchases: store.purchases }), 10)
    },
    buy({ productId, additionalData }: { productId: string; additionalData: object }) {
      store.sheet = { productIds: [productId], ...additionalData }
      return store.close()
    },
    async consumePurchase({ purchaseToken }: { purchaseToken: string }) {
      const call = {}
      consuming = call
      await Promise.resolve()
      if (consuming !== call) return silence()
      if (purchaseToken === store.cannotConsume) throw new Error('no network')
      if (purchaseToken === store.usedUp) await refuse('Item is not owned by the user.')
    },
    async acknowledgePurchase({ purchaseToken }: { purchaseToken: string }) {
      if (purchaseToken === store.usedUp) await refuse('ITEM_NOT_OWNED: Item is not owned by the user.')
      store.acknowledged.push(purchaseToken)
    },
  },
})
const { billing } = await import('./phone')

const star = { id: 'star100', price: '₩1500', rawPrice: 1_500, currencyCode: 'KRW' }
const discounted = { id: 'star200', price: '₩900', rawPrice: 900, currencyCode: 'KRW', offer: 'for 900' }
const bought = (purchaseToken: string, getPurchaseState: number) => ({
  ...{ purchaseToken, getPurchaseState, productIds: [star.id], orderId: null, accountId: 'somebody' },
  receipt: '{"all":"of it"}',
  ...store.sheet,
})

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('a store that says nothing is given up on, and the next try may go well', async () => {
  store.answers = false
  const asked = Promise.allSettled([billing.products([star.id]), billing.unconsumedPurchases()])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await asked).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }])

  store.answers = true
  store.purchases = [bought('paid', 1), bought('waits for the money', 2), bought('nobody knows', 0)]
  expect(await billing.products([star.id])).toEqual([star])
  const held = billing.unconsumedPurchases()
  await vi.advanceTimersByTimeAsync(10)
  const facts = { productId: star.id, owner: 'somebody' }
  expect(await held).toEqual([
    { receipt: 'paid', state: 'paid', ...facts },
    { receipt: 'waits for the money', state: 'pending', ...facts },
  ])
})

test('a purchase is heard of whenever it comes, whatever the sheet has said', async () => {
  const heard: unknown[] = []
  billing.onPurchase((purchase) => void heard.push(purchase))
  void billing.openSheet(star, 'somebody else')
  await vi.advanceTimersByTimeAsync(600_000)
  tell('purchasesUpdated', { purchases: [bought('late', 1)] })
  expect(heard).toEqual([{ receipt: 'late', state: 'paid', productId: star.id, owner: 'somebody else' }])
})

test('a pack with discounts costs the lowest price, and is sold for it', async () => {
  expect(await billing.products([star.id, discounted.id])).toEqual([star, discounted])
  void billing.openSheet(discounted, 'somebody')
  await expect.poll(() => store.sheet).toMatchObject({ productIds: [discounted.id], offerToken: discounted.offer })
})

test('only an error that says so means that nothing was sold', async () => {
  const errors: Array<[message: string, code: string | undefined, answer: unknown]> = [
    ['USER_CANCELED', '1', 'cancelled'],
    ['ITEM_ALREADY_OWNED: Failure to purchase since item is already owned', '7', 'failed'],
    ['Activity not available to launch billing flow.', undefined, 'failed'],
    ['ERROR: Fatal error during the API action', '6', 'unknown'],
    ['SERVICE_DISCONNECTED: Play Store service is not connected', '-1', 'unknown'],
  ]
  for (const [message, code, answer] of errors) {
    store.close = () => refuse(message, code)
    expect([message, await billing.openSheet(star, 'somebody').catch(() => 'unknown')]).toEqual([message, answer])
  }
})

test('of two purchases that are completed at once both are answered, and one that is not used up is kept', async () => {
  store.cannotConsume = 'second'
  store.usedUp = 'third'
  const completions = Promise.all(['first', 'second', 'third'].map(billing.consume))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await completions).toEqual([true, false, true])
  expect(store.acknowledged).toEqual(['second'])
})
