import { now } from '#/core/date-time'
import { logger } from '#/core/logger'
import { withLock } from '#/core/with-lock'

import { findCurrency } from './find-currency'
import { sendEntry } from './send-entry'
import { updateOutbox, type OutboxEntry } from './storage'

const PAUSE = 30_000
const MAX_DELAY = 300_000

const nameOf = ({ kind, id }: OutboxEntry) => `${kind}:${id}`

/** What this run has sent, also while that cannot be written down. */
const sent = new Set<string>()
/** When the service did not take an event. */
const failedAt = new Map<string, number>()

const changeEntry = (entry: OutboxEntry, change: (entry: OutboxEntry) => OutboxEntry) =>
  updateOutbox((outbox) => ({
    ...outbox,
    pending: outbox.pending.map((one) => (nameOf(one) === nameOf(entry) ? change(one) : one)),
  }))

async function deliver(entry: OutboxEntry): Promise<void> {
  const name = nameOf(entry)
  if (performance.now() - (failedAt.get(name) ?? -PAUSE) < PAUSE) return
  if (!entry.deliveryConfirmed && !sent.has(name)) {
    try {
      await sendEntry(entry)
    } catch (error) {
      failedAt.set(name, performance.now())
      return logger.error(`The event ${name} was not taken`, error)
    }
    sent.add(name)
  }
  await updateOutbox((outbox, deliveredAt) => {
    const isSent = (one: OutboxEntry) => nameOf(one) === name
    const markers = outbox.pending.filter(isSent).map(({ kind, aliases }) => ({ kind, aliases, deliveredAt }))
    return {
      ...outbox,
      pending: outbox.pending.filter((one) => !isSent(one)),
      delivered: [...outbox.delivered, ...markers],
    }
  })
}

/** Whether the store may be asked again. A clock that was set back does not make it wait longer than it ever should. */
function isDue({ currencyNextAt }: OutboxEntry): boolean {
  const wait = ((currencyNextAt?.micros ?? 0) - now().micros) / 1_000
  return wait <= 0 || wait > MAX_DELAY
}

/** Asks the store for the currency of a purchase; answers whether it can be sent now. */
async function completePurchase(entry: OutboxEntry): Promise<boolean> {
  const found = await findCurrency(entry)
  await changeEntry(entry, (one) => {
    if (one.deliveryState === 'ready') return one
    if ('error' in found) {
      const pause = Math.min(PAUSE * 2 ** one.currencyAttempts, MAX_DELAY)
      return {
        ...one,
        currencyAttempts: one.currencyAttempts + 1,
        currencyNextAt: { micros: now().micros + pause * 1_000, isUtc: true },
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
  }, PAUSE)
}

/** The delivery that will begin when the present one has ended. */
let next: Promise<void> | undefined

async function deliverInTurn(): Promise<void> {
  try {
    await withLock('analytics_ga4_outbox_v1:delivery', () => {
      next = undefined
      return deliverAll()
    })
  } catch (error) {
    next = undefined
    logger.error('The outbox of the reports cannot be used', error)
    flushLater()
  }
}

/** Delivers what has been written down, one event after the other. What is left is tried again, also after a restart. */
export const flush = (): Promise<void> => (next ??= deliverInTurn())
