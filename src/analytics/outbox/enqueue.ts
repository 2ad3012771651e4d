import { now, toUtc, type DateTime } from '#/core/date-time'
import { logger } from '#/core/logger'

import { flush } from './delivery'
import { legacyReportIds } from './legacy-reports'
import { updateOutbox, type Outbox, type OutboxEntry } from './storage'

export type PurchaseOutboxResult = 'ready' | 'deferred' | 'failed'

const maxPending = 200

type Identity = Pick<OutboxEntry, 'kind' | 'aliases'>

const isSame = (one: Identity, other: Identity) =>
  one.kind === other.kind && one.aliases.some((alias) => other.aliases.includes(alias))

const united = (one: Identity, other: Identity) => [...new Set([...one.aliases, ...other.aliases])]

/** The same event once more: it may come under its other id, or bring the currency that was missing. */
function merged(entry: OutboxEntry, again: OutboxEntry): OutboxEntry {
  const known = {
    ...entry,
    aliases: united(entry, again),
    storeProductId: entry.storeProductId ?? again.storeProductId,
  }
  if (entry.deliveryState === 'ready') return known
  if (again.deliveryState !== 'ready') return { ...known, candidateValue: entry.candidateValue ?? again.candidateValue }
  const { currency = null, value = null } = again.payload
  const payload = { ...entry.payload, currency, ...(value !== null && { value }) }
  return { ...known, payload, deliveryState: 'ready', candidateValue: null, currencyNextAt: null }
}

/** Once delivered, an event stays delivered under every id that it ever came with. */
function withEntry(outbox: Outbox, entry: OutboxEntry): Outbox {
  const { pending, delivered } = outbox
  if (delivered.some((marker) => isSame(marker, entry))) {
    const markers = delivered.map((one) => (isSame(one, entry) ? { ...one, aliases: united(one, entry) } : one))
    return { ...outbox, delivered: markers }
  }
  const earlier = pending.find((one) => isSame(one, entry))
  if (earlier) return { ...outbox, pending: pending.map((one) => (one === earlier ? merged(one, entry) : one)) }
  if (pending.length >= maxPending) throw new RangeError('The outbox of the reports is full')
  return { ...outbox, pending: [...pending, entry] }
}

type Event = Pick<OutboxEntry, 'kind' | 'id' | 'payload'> & Partial<OutboxEntry>

/**
 * Writes an event down that must be counted once, and starts to deliver it. It never fails; a purchase whose currency
 * is not known is "deferred", and "failed" means that nothing was written.
 */
export async function enqueue(event: Event): Promise<PurchaseOutboxResult> {
  const entry: OutboxEntry = {
    aliases: [event.id],
    userId: null,
    createdAt: toUtc(now()),
    deliveryConfirmed: false,
    deliveryState: 'ready',
    storeProductId: null,
    candidateValue: null,
    currencyAttempts: 0,
    currencyNextAt: null,
    lastCurrencyError: null,
    ...event,
  }
  try {
    const aliases = await legacyReportIds(entry)
    const withOlder = (outbox: Outbox, deliveredAt: DateTime): Outbox =>
      aliases.length === 0 || outbox.delivered.some((marker) => isSame(marker, entry))
        ? outbox
        : { ...outbox, delivered: [...outbox.delivered, { kind: entry.kind, aliases, deliveredAt }] }
    const { pending } = await updateOutbox((outbox, time) => withEntry(withOlder(outbox, time), entry))
    void flush()
    return pending.find((one) => isSame(one, entry))?.deliveryState === 'awaitingCurrency' ? 'deferred' : 'ready'
  } catch (error) {
    logger.error(`The event ${entry.kind}:${entry.id} could not be written down`, error)
    return 'failed'
  }
}
