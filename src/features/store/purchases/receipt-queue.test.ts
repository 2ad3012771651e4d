/*
 * Checks the receipt queue through the text it leaves in a map that stands in for `localStorage`.
 * Tests move a faked clock to make receipts due or too old, and read or plant raw entries, so the
 * stored form is tested along with the behaviour.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { dueReceipts, removeReceipt, scheduleReceiptRetry, holdUntilPaid, enqueueReceipt } from './receipt-queue'

const key = 'receipt_queue_v1'
const stored = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (name: string) => stored.get(name) ?? null,
  setItem: (name: string, value: string) => void stored.set(name, value),
})

const receipt = { receipt: 'token', productId: 'star100', user_id: 'mina', environment: 'production' }
/**
 * Reads past the queue's own code, and throws if nothing has been stored yet.
 */
const written = () => JSON.parse(stored.get(key)!) as Array<Record<string, unknown>>
const day = 86_400_000
/**
 * Months count from 0, so 11 is December. The time is local, as is the `createdAt` text expected
 * below.
 */
const start = new Date(2026, 11, 23, 9, 30).getTime()

beforeEach(() => {
  // Only `Date` is faked; promises and timers run as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: start })
  stored.clear()
})

test('a receipt is written down as phones have always done', async () => {
  await enqueueReceipt({ ...receipt, client_observed_currency: 'KRW' })
  // Compares the exact text, so even a changed order of fields fails.
  expect(stored.get(key)).toBe(
    '[{"client_trace_id":"android-3c469e9d6c5875d37a43f353d4f88e61fcf812c66eee3457465a40b0da4153e0","receipt":"token",' +
      '"productId":"star100","user_id":"mina","platform":"android","environment":"production","format":"google_play",' +
      '"client_observed_currency":"KRW","attempt":0,"createdAt":"2026-12-23T09:30:00.000","nextAt":0}]',
  )
  // The same receipt yields the same id, so no second entry appears, and the currency noted first
  // wins.
  await enqueueReceipt({ ...receipt, client_observed_currency: 'USD' })
  expect(written()).toMatchObject([{ client_observed_currency: 'KRW' }])
})

test('what was not settled is sent again later and later, whatever the clock does', async () => {
  const { client_trace_id: id } = await enqueueReceipt(receipt)
  // The first failure waits 2 s × 2 = 4 s, the sixth 128 s; the seventh would be 256 s but is
  // capped. Each wait is checked one millisecond early and then on time.
  for (const seconds of [4, 8, 16, 32, 64, 128, 128]) {
    await scheduleReceiptRetry(id)
    vi.setSystemTime(Date.now() + seconds * 1_000 - 1)
    expect([seconds, await dueReceipts()]).toEqual([seconds, []])
    vi.setSystemTime(Date.now() + 1)
    expect([seconds, (await dueReceipts()).length]).toEqual([seconds, 1])
  }
  await scheduleReceiptRetry(id)
  // With the clock three hours back, the rest of the wait exceeds 128 s, which no retry can ask
  // for, so the receipt counts as due.
  vi.setSystemTime(start - 3 * 3_600_000)
  expect(await dueReceipts()).toHaveLength(1)
  await removeReceipt(id)
  expect(written()).toEqual([])
})

test('an order that the server does not want yet is sent again once it is paid', async () => {
  const { client_trace_id: id } = await enqueueReceipt({ ...receipt, pending_intake: true })
  await scheduleReceiptRetry(id)
  await holdUntilPaid(id)
  // Noting the order again while it is unpaid keeps both the hold and the failed attempt.
  expect(await enqueueReceipt({ ...receipt, pending_intake: true })).toMatchObject({
    intake_rejected: true,
    attempt: 1,
  })
  const paid = { pending_intake: false, intake_rejected: false, attempt: 0, nextAt: 0 }
  // Without `pending_intake` the order counts as paid, which lifts the hold and starts the
  // attempts afresh.
  expect(await enqueueReceipt(receipt)).toMatchObject(paid)
  expect(written()).toMatchObject([paid])
})

test('old receipts go, and of too many the oldest; what is still to be reported stays longest', async () => {
  const entry = (index: number, createdAt: string, more = {}) => ({
    ...receipt,
    client_trace_id: `${index}`,
    createdAt,
    ...more,
  })
  const old = '2026-12-01T00:00:00.000'
  const rows = Array.from({ length: 200 }, (_, index) =>
    entry(index, `2026-12-22T00:00:00.${String(index).padStart(3, '0')}`),
  )
  // Entry -1 goes for its age, while -2 stays because its report is missing. That leaves 201, one
  // too many, so row 0 goes as the oldest. The rows are stored newest first, to show that the date
  // decides and not the position.
  stored.set(key, JSON.stringify([entry(-1, old), entry(-2, old, { analytics_pending: true }), ...rows.toReversed()]))
  await dueReceipts()
  expect(written().map((one) => one.client_trace_id)).toEqual([
    '-2',
    ...rows
      .slice(1)
      .map((one) => one.client_trace_id)
      .toReversed(),
  ])
  // The rows are now nine days old, beyond the limit of seven.
  vi.setSystemTime(start + 8 * day)
  await dueReceipts()
  expect(written()).toMatchObject([{ client_trace_id: '-2' }])
  // Unreadable text counts as an empty queue, and the next receipt replaces it.
  stored.set(key, 'no JSON')
  await enqueueReceipt(receipt)
  expect(written()).toHaveLength(1)
})
