import { now } from '#/core/date-time'
import { logger } from '#/core/logger'
import { withLock } from '#/core/with-lock'

import { findCurrency } from './find-currency'
import { sendEntry } from './send-entry'
import { updateOutbox, type OutboxEntry } from './storage'

/** In milliseconds. */
const RETRY_DELAY = 30_000
const MAX_DELAY = 300_000

const keyOf = ({ kind, id }: OutboxEntry) => `${kind}:${id}`

/** The events sent since the start of the app. They are not sent again, even if removing them from the outbox fails. */
const sentKeys = new Set<string>()
/** The last failure of each event, by `performance.now()`. */
const failedAt = new Map<string, number>()

const updateEntry = (entry: OutboxEntry, change: (entry: OutboxEntry) => OutboxEntry) =>
  updateOutbox((outbox) => ({
    ...outbox,
    pending: outbox.pending.map((one) => (keyOf(one) === keyOf(entry) ? change(one) : one)),
  }))

async function deliver(entry: OutboxEntry): Promise<void> {
  const key = keyOf(entry)
  if (performance.now() - (failedAt.get(key) ?? -RETRY_DELAY) < RETRY_DELAY) return
  if (!entry.deliveryConfirmed && !sentKeys.has(key)) {
    try {
      await sendEntry(entry)
    } catch (error) {
      failedAt.set(key, performance.now())
      return logger.error(`Sending the event ${key} failed`, error)
    }
    sentKeys.add(key)
  }
  await updateOutbox((outbox, deliveredAt) => {
    const isSent = (one: OutboxEntry) => keyOf(one) === key
    const markers = outbox.pending.filter(isSent).map(({ kind, aliases }) => ({ kind, aliases, deliveredAt }))
    return {
      ...outbox,
      pending: outbox.pending.filter((one) => !isSent(one)),
      delivered: [...outbox.delivered, ...markers],
    }
  })
}

/** Whether to request the currency again. A delay over `MAX_DELAY` means that the phone's clock was set back. */
function isDue({ currencyNextAt }: OutboxEntry): boolean {
  const delay = ((currencyNextAt?.micros ?? 0) - now().micros) / 1_000
  return delay <= 0 || delay > MAX_DELAY
}

/** Requests the missing currency of a purchase. Resolves to true if the purchase can be sent now. */
async function completePurchase(entry: OutboxEntry): Promise<boolean> {
  const found = await findCurrency(entry)
  await updateEntry(entry, (one) => {
    if (one.deliveryState === 'ready') return one
    if ('error' in found) {
      const delay = Math.min(RETRY_DELAY * 2 ** one.currencyAttempts, MAX_DELAY)
      return {
        ...one,
        currencyAttempts: one.currencyAttempts + 1,
        currencyNextAt: { micros: now().micros + delay * 1_000, isUtc: true },
        lastCurrencyError: found.error,
      }
    }
    const value = one.candidateValue
    const payload = { ...one.payload, ...found, ...(value !== null && { value }) }
    return { ...one, payload, deliveryState: 'ready', candidateValue: null, currencyNextAt: null }
  })
  return 'currency' in found
}

async function deliverAll(): Promise<void> {
  const { pending } = await updateOutbox()
  for (const entry of pending) if (entry.deliveryState === 'ready') await deliver(entry)
  for (const entry of pending) {
    if (entry.deliveryState === 'awaitingCurrency' && isDue(entry) && (await completePurchase(entry))) void flush()
  }
  if ((await updateOutbox()).pending.length > 0) flushLater()
}

let timer: ReturnType<typeof setTimeout> | undefined

function flushLater(): void {
  timer ??= setTimeout(() => {
    timer = undefined
    void flush()
  }, RETRY_DELAY)
}

/** The run that starts when the current one has ended. Concurrent calls share it. */
let next: Promise<void> | undefined

async function deliverUnderLock(): Promise<void> {
  try {
    await withLock('analytics_ga4_outbox_v1:delivery', () => {
      next = undefined
      return deliverAll()
    })
  } catch (error) {
    next = undefined
    logger.error('Delivering the analytics outbox failed', error)
    flushLater()
  }
}

/** Sends the stored events sequentially. Those that fail are retried later, also after a restart. */
export const flush = (): Promise<void> => (next ??= deliverUnderLock())
