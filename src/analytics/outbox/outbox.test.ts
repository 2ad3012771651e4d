/*
 * Tests the analytics outbox end to end, with only the analytics service, the session and
 * localStorage replaced by fakes. A test gets its functions from `restart`, reports events through
 * `enqueue` or `logPurchase`, and then checks what arrived in `service.sent` or what is left on
 * `disk`. The fakes belong to the test module and so outlast a restart, while the memory of the
 * outbox modules does not. Retries run on a fake clock, so a test moves the time forward to
 * trigger them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import type { SettledPurchase } from '../purchase-analytics'

const service = {
  isOffline: false,
  sent: [] as Array<readonly [name: string, parameters: Record<string, unknown>, userId: string | null]>,
  userId: null as string | null,
  language: null as string | null,
}
// Vitest moves this call above the declaration of `service`. That works because the fake reads
// `service` only when one of its methods runs.
vi.mock('#/platform/analytics', () => ({
  analytics: async () => ({
    async logEvent(name: string, parameters: Record<string, unknown>) {
      if (service.isOffline) throw new Error('no network')
      // Stores the user who is set at this moment, so that a test can see for whom the event was
      // counted.
      service.sent.push([name, parameters, service.userId])
    },
    setUserId: async (userId: string | null) => void (service.userId = userId),
    async setUserProperty(key: string, value: string | null) {
      if (key === 'language') service.language = value
    },
  }),
}))
vi.mock('#/backend/session', () => ({
  currentUserId: () => 'current user',
  onUserChange: () => {},
  onSessionChange: () => {},
}))

const disk = new Map<string, string>()
let isFull = false
vi.stubGlobal('localStorage', {
  getItem: (key: string) => disk.get(key) ?? null,
  setItem(key: string, value: string) {
    if (isFull) throw new Error('the disk is full')
    disk.set(key, value)
  },
})
const key = 'analytics_ga4_outbox_v1'
const stored = () => JSON.parse(disk.get(key)!) as Record<'pending' | 'delivered' | 'dead_letters', object[]>

/** Restarts the app: only stored data survives. */
async function restart() {
  // Gives the following imports new module state, without the sent keys, failure times and retry
  // timer of the run before. The old timer has to be cleared too, or the previous instance would
  // go on delivering from the same disk.
  vi.resetModules()
  vi.clearAllTimers()
  const { flush } = await import('./delivery')
  const { enqueue } = await import('./enqueue')
  const { setCurrencyResolver } = await import('./find-currency')
  const { logPurchase } = await import('../purchase-analytics')
  return { flush, enqueue, setCurrencyResolver, logPurchase }
}

beforeEach(() => {
  // The age limits of the outbox are measured from this date. `service` is changed in place
  // because the mock refers to this one object.
  vi.useFakeTimers({ now: Date.parse('2026-12-01T00:00:00Z') })
  disk.clear()
  Object.assign(service, { isOffline: false, sent: [], userId: 'current user', language: 'ko' })
  isFull = false
})
afterEach(() => vi.useRealTimers())

const purchase: SettledPurchase = {
  storeProductId: 'quorvi.star500',
  transactionId: 'GPA.1',
  operationId: '9',
  baseAmount: 500,
  bonusAmount: 25,
  settlement: { currency: 'krw ', value: 7_500 },
}
const items = [
  { item_id: 'star500', item_name: 'STAR500', virtual_currency_name: '스타캔디', base_amount: 500, bonus_amount: 25 },
]

// A value is only reported with the currency of its own source. In the second case 7,500 has no
// currency, so the catalogue's 5.5 USD replaces both; in the third, JPY comes without a value and
// 7,500 is dropped. The first case also shows that "krw " is normalized.
test.each<[Partial<SettledPurchase>, object]>([
  [{}, { currency: 'KRW', value: 7_500 }],
  [
    { settlement: { value: 7_500 }, catalogue: { currency: 'USD', value: 5.5 } },
    { currency: 'USD', value: 5.5 },
  ],
  [{ settlement: { value: 7_500 }, clientObservedCurrency: 'JPY' }, { currency: 'JPY' }],
])('a purchase is reported in the first currency that is known: %o', async (prices, price) => {
  const { logPurchase, flush } = await restart()
  expect(await logPurchase({ ...purchase, ...prices })).toBe('ready')
  await flush()
  expect(service.sent).toEqual([['purchase', { transaction_id: 'GPA.1', items, ...price }, 'current user']])
})

test('a purchase is sent once, whichever of its ids comes first and however often the app restarts', async () => {
  const byServer = { ...purchase, transactionId: null }
  const byStore = { ...purchase, operationId: '' }
  service.isOffline = true
  let { logPurchase, flush } = await restart()
  // The first and last reports have no id in common. The middle one has both ids and connects
  // them, so all three end up in one pending entry.
  await Promise.all([logPurchase(byServer), logPurchase(purchase), logPurchase(byStore)])
  await flush()
  expect(stored().pending).toHaveLength(1)
  service.isOffline = false
  ;({ logPurchase, flush } = await restart())
  await flush()
  for (const again of [byStore, byServer, purchase]) {
    ;({ logPurchase, flush } = await restart())
    expect(await logPurchase(again)).toBe('ready')
    await flush()
  }
  // A merge keeps the payload of the entry stored first, and thus the id from `byServer`.
  expect(service.sent.map(([, { transaction_id }]) => transaction_id)).toEqual(['op:9'])
  expect(stored().pending).toEqual([])
})

test('a purchase that an older version has reported is not sent again', async () => {
  const { logPurchase, flush } = await restart()
  // Not valid JSON, so it is read as ids separated by commas.
  disk.set('analytics_logged_purchase_tx_ids', 'GPA.0,GPA.1')
  expect(await logPurchase(purchase)).toBe('ready')
  disk.set('analytics_logged_purchase_tx_ids', '[["op:9"],"GPA.3"]')
  expect(await logPurchase({ ...purchase, transactionId: 'GPA.3', operationId: '10' })).toBe('ready')
  disk.delete('analytics_logged_purchase_tx_ids')
  // Nothing but the operation id 9 is left to recognize the purchase. The first report saved it in
  // the delivered marker, next to the old id GPA.1.
  expect(await logPurchase({ ...purchase, transactionId: null })).toBe('ready')
  await flush()
  expect(service.sent).toEqual([])
})

test('if storing fails, a sent event is not sent again and is removed from the outbox later', async () => {
  const { enqueue, flush } = await restart()
  service.isOffline = true
  await enqueue({ kind: 'login', id: 'sora|1', userId: 'sora', payload: { parameters: {} } })
  await flush()
  service.isOffline = false
  isFull = true
  // The retry after 30 seconds sends the event but cannot remove it. Those after 60 and 90 seconds
  // find its key among the sent ones and only try the removal again.
  await vi.advanceTimersByTimeAsync(90_000)
  expect(service.sent).toHaveLength(1)
  isFull = false
  await vi.advanceTimersByTimeAsync(30_000)
  expect([service.sent.length, stored().pending]).toEqual([1, []])
})

test('a sign-up is sent for its own user, and then the analytics user is the current one again', async () => {
  const { enqueue, flush } = await restart()
  const payload = { parameters: { method: 'kakao' }, user_properties: { is_login: 'Y', language: 'jp' } }
  await enqueue({ kind: 'signUp', id: 'signup:sora', userId: 'sora', payload })
  await flush()
  expect(service).toMatchObject({
    sent: [['sign_up', { method: 'kakao' }, 'sora']],
    userId: 'current user',
    language: 'ko',
  })
})

test('a purchase without a valid currency is sent once the app store returns one', async () => {
  const { logPurchase, setCurrencyResolver } = await restart()
  expect(await logPurchase({ ...purchase, settlement: { currency: 'KRX', value: 7_500 } })).toBe('deferred')
  // Requests run at 0, 30 and 90 seconds, as the delay doubles from 30 to 60 to 120 seconds. That
  // makes three attempts, with the next one due at 210 seconds.
  await vi.advanceTimersByTimeAsync(120_000)
  expect(stored().pending).toMatchObject([{ currency_attempts: 3, last_currency_error: 'catalogUnavailable' }])
  setCurrencyResolver(async (productId) => (productId === 'quorvi.star500' ? 'KRW' : null))
  await vi.advanceTimersByTimeAsync(300_000)
  expect(service.sent).toMatchObject([['purchase', { currency: 'KRW', value: 7_500 }, 'current user']])
})

test('the outbox respects its limits and never overwrites an unreadable document', async () => {
  service.isOffline = true
  const { enqueue, flush } = await restart()
  const entry = (id: string, created_at: string, payload = {}) => ({
    kind: 'purchase',
    id,
    aliases: [''],
    payload,
    created_at,
  })
  // On the fake date, "lost" is 366 days old and expires, while "kept" is exactly 365 days old and
  // stays. The empty alias is replaced by the entry's id, and the entry of unknown kind is
  // skipped. Of the 501 markers the oldest is dropped.
  const older = {
    version: 1,
    pending: [
      entry('lost', '2025-11-30T00:00:00.000Z', { currency: 'KRW' }),
      entry('kept', '2025-12-01T00:00:00.000Z', { currency: 'none', value: 3 }),
      { kind: 'unknown' },
    ],
    delivered: Array.from({ length: 501 }, (_, n) => ({
      kind: 'login',
      aliases: [`${n}`],
      delivered_at: '2026-11-01',
    })),
  }
  disk.set(key, JSON.stringify(older))
  const results = []
  // "kept" takes one of the 200 pending places, so 199 logins fit and the last one, with index
  // 199, fails.
  for (let n = 0; n < 200; n++) results.push(await enqueue({ kind: 'login', id: `login ${n}`, payload: {} }))
  expect([results.indexOf('failed'), results.lastIndexOf('ready')]).toEqual([199, 198])
  expect(stored()).toMatchObject({
    dead_letters: [{ id: 'lost', aliases: ['lost'], reason: 'sink_failure' }],
    delivered: { length: 500, 0: { aliases: ['1'] } },
  })
  expect(stored().pending[0]).toMatchObject({ id: 'kept', payload: {}, candidate_value: 3 })

  // An unknown version, a document of the wrong type and broken JSON: each must stay on disk
  // exactly as it is.
  for (const unreadable of ['{"version":3,"pending":[],"delivered":[]}', '[]', '{']) {
    disk.set(key, unreadable)
    expect(await enqueue({ kind: 'login', id: 'new', payload: {} })).toBe('failed')
    await flush()
    expect(disk.get(key)).toBe(unreadable)
  }
})
