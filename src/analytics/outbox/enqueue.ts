import { now, toUtc, type DateTime } from '#/core/date-time'
import { logger } from '#/core/logger'

import { flush } from './delivery'
import { legacyReportIds } from './legacy-reports'
import { updateOutbox, type Outbox, type OutboxEntry } from './storage'

export type PurchaseOutboxResult = 'ready' | 'deferred' | 'failed'

const MAX_PENDING = 200

type Identity = Pick<OutboxEntry, 'kind' | 'aliases'>

const isSame = (one: Identity, other: Identity) =>
  one.kind === other.kind && one.aliases.some((alias) => other.aliases.includes(alias))

const mergeAliases = (one: Identity, other: Identity) => [...new Set([...one.aliases, ...other.aliases])]

/** Merges a repetition of the same event, which may add another id or the missing currency. */
function mergeEntries(entry: OutboxEntry, repeated: OutboxEntry): OutboxEntry {
  const updated = {
    ...entry,
    aliases: mergeAliases(entry, repeated),
    storeProductId: entry.storeProductId ?? repeated.storeProductId,
  }
  if (entry.deliveryState === 'ready') return updated
  if (repeated.deliveryState !== 'ready')
    return { ...updated, candidateValue: entry.candidateValue ?? repeated.candidateValue }
  const { currency = null, value = null } = repeated.payload
  const payload = { ...entry.payload, currency, ...(value !== null && { value }) }
  return { ...updated, payload, deliveryState: 'ready', candidateValue: null, currencyNextAt: null }
}

/** Adds the entry unless the event is already pending or delivered. All its ids are remembered in any case. */
function withEntry(outbox: Outbox, entry: OutboxEntry): Outbox {
  const { pending, delivered } = outbox
  if (delivered.some((marker) => isSame(marker, entry))) {
    const markers = delivered.map((one) => (isSame(one, entry) ? { ...one, aliases: mergeAliases(one, entry) } : one))
    return { ...outbox, delivered: markers }
  }
  const existing = pending.find((one) => isSame(one, entry))
  if (existing) return { ...outbox, pending: pending.map((one) => (one === existing ? mergeEntries(one, entry) : one)) }
  if (pending.length >= MAX_PENDING) throw new RangeError('The analytics outbox is full')
  return { ...outbox, pending: [...pending, entry] }
}

type Event = Pick<OutboxEntry, 'kind' | 'id' | 'payload'> & Partial<OutboxEntry>

/**
 * Stores an event that must be counted exactly once, and starts to deliver it. Never rejects. Resolves to "deferred" for a
 * purchase whose currency is unknown, and to "failed" if nothing was stored.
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
    const legacyAliases = await legacyReportIds(entry)
    const withLegacyMarker = (outbox: Outbox, deliveredAt: DateTime): Outbox =>
      legacyAliases.length === 0 || outbox.delivered.some((marker) => isSame(marker, entry))
        ? outbox
        : { ...outbox, delivered: [...outbox.delivered, { kind: entry.kind, aliases: legacyAliases, deliveredAt }] }
    const { pending } = await updateOutbox((outbox, time) => withEntry(withLegacyMarker(outbox, time), entry))
    void flush()
    return pending.find((one) => isSame(one, entry))?.deliveryState === 'awaitingCurrency' ? 'deferred' : 'ready'
  } catch (error) {
    logger.error(`Storing the event ${entry.kind}:${entry.id} failed`, error)
    return 'failed'
  }
}
