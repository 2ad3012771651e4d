import { DAY, now, toUtc, type DateTime } from '#/core/date-time'
import type { JsonObject } from '#/core/json'
import {
  bool,
  dateTime,
  enumeration,
  int,
  json,
  list,
  nullable,
  number,
  record,
  text,
  withDefault,
  type Field,
  type RecordOf,
} from '#/core/record'
import { withTimeout } from '#/core/timeout'
import { withLock } from '#/core/with-lock'
import { globalStorage } from '#/platform/preferences'
import { storedEntries } from '#/platform/preferences/stored-list'

import { normalizeIso4217Currency } from './currency'

// Installed apps have stored this document: its format must not change.
const key = 'analytics_ga4_outbox_v1'
/** In milliseconds. */
const TIMEOUT = 2_000

const MAX_DELIVERED = 500
const MAX_DEAD_LETTERS = 50

const kind = enumeration(['purchase', 'earnVirtualCurrency', 'login', 'signUp'])

/** A purchase without a valid currency waits for one, also if an older version has stored it as ready. */
function withState(entry: JsonObject): JsonObject {
  const payload = Object.fromEntries(Object.entries(json.fromJson(entry.payload)).filter(([, value]) => value !== null))
  const aliases = list(text).fromJson(entry.aliases).filter(Boolean)
  const complete = { ...entry, payload, aliases: aliases.length > 0 ? aliases : [text.fromJson(entry.id)] }
  if (entry.kind !== 'purchase' || normalizeIso4217Currency(payload.currency)) return complete
  const { currency: _, value = null, ...rest } = payload
  return {
    ...complete,
    payload: rest,
    delivery_state: 'awaitingCurrency',
    candidate_value: entry.candidate_value ?? value,
  }
}

/** An event that has not been delivered yet. */
export const OutboxEntry = record(
  'OutboxEntry',
  {
    kind,
    id: text,
    /** All ids under which the same event may be reported again. */
    aliases: list(text),
    payload: json,
    userId: nullable(text),
    createdAt: dateTime,
    // Older versions set this after sending an entry and before removing it.
    deliveryConfirmed: withDefault(bool, false),
    deliveryState: withDefault(enumeration(['ready', 'awaitingCurrency']), 'ready'),
    storeProductId: nullable(text),
    /** The value of a purchase while its currency is unknown. */
    candidateValue: nullable(number),
    currencyAttempts: withDefault(int, 0),
    currencyNextAt: nullable(dateTime),
    lastCurrencyError: nullable(
      enumeration(['catalogUnavailable', 'productMissing', 'invalidIso4217', 'resolverTimeout']),
    ),
  },
  { prepare: withState },
)
export type OutboxEntry = RecordOf<typeof OutboxEntry>

const DeliveredMarker = record('DeliveredMarker', { kind, aliases: list(text), deliveredAt: dateTime })

/** A purchase that expired before it could be sent. Only stored for debugging. */
const DeadLetter = record('DeadLetter', {
  id: text,
  aliases: list(text),
  attempts: withDefault(int, 0),
  reason: withDefault(text, ''),
  expiredAt: dateTime,
})

const version: Field<2> = {
  fromJson(value) {
    if (value === 1 || value === 2) return 2
    throw new RangeError(`Unknown version: ${String(value)}`)
  },
  toJson: (value) => value,
  equals: () => true,
}

const Outbox = record('Outbox', {
  version,
  pending: storedEntries(OutboxEntry),
  delivered: storedEntries(DeliveredMarker),
  deadLetters: withDefault(storedEntries(DeadLetter), []),
})
export type Outbox = RecordOf<typeof Outbox>

const emptyOutbox: Outbox = { version: 2, pending: [], delivered: [], deadLetters: [] }

/** Removes expired and surplus entries. An expired purchase becomes a dead letter. */
function prune({ pending, delivered, deadLetters }: Outbox, time: DateTime): Outbox {
  const isOlder = (than: DateTime, days: number) => time.micros - than.micros > days * DAY
  const isExpired = (entry: OutboxEntry) => isOlder(entry.createdAt, entry.kind === 'purchase' ? 365 : 30)
  const lost = pending.filter((entry) => entry.kind === 'purchase' && isExpired(entry))
  const letters = lost.map(({ id, aliases, currencyAttempts, lastCurrencyError, deliveryState }) => ({
    id,
    aliases,
    attempts: currencyAttempts,
    reason: lastCurrencyError ?? (deliveryState === 'ready' ? 'sink_failure' : 'awaiting_currency'),
    expiredAt: time,
  }))
  return {
    version: 2,
    pending: pending.filter((entry) => !isExpired(entry)),
    delivered: delivered.filter(({ deliveredAt }) => !isOlder(deliveredAt, 180)).slice(-MAX_DELIVERED),
    deadLetters: [...deadLetters, ...letters].slice(-MAX_DEAD_LETTERS),
  }
}

/**
 * Changes the stored outbox under a lock that all tabs share. Resolves to the new content. Rejects if reading or writing
 * fails; an unreadable document is never overwritten.
 */
export const updateOutbox = (edit: (outbox: Outbox, time: DateTime) => Outbox = (outbox) => outbox): Promise<Outbox> =>
  withLock(key, async () => {
    const stored = await withTimeout(TIMEOUT, globalStorage.loadData(key), 'Reading the analytics outbox timed out')
    const time = toUtc(now())
    const before = stored ? Outbox.fromJson(JSON.parse(stored)) : emptyOutbox
    const after = prune(edit(prune(before, time), time), time)
    const text = JSON.stringify(Outbox.toJson(after))
    if (text !== stored) {
      await withTimeout(TIMEOUT, globalStorage.saveData(key, text), 'Writing the analytics outbox timed out')
    }
    return after
  })
