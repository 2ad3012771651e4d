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

// Phones hold this document: its form is fixed.
const key = 'analytics_ga4_outbox_v1'
const timeLimit = 2_000

const maxDelivered = 500
const maxDeadLetters = 50

const kind = enumeration(['purchase', 'earnVirtualCurrency', 'login', 'signUp'])

/** A purchase waits until its currency is one that the reports can add up, whatever an older version wrote. */
function withState(entry: JsonObject): JsonObject {
  const payload = Object.fromEntries(Object.entries(json.fromJson(entry.payload)).filter(([, value]) => value !== null))
  const aliases = list(text).fromJson(entry.aliases).filter(Boolean)
  const whole = { ...entry, payload, aliases: aliases.length > 0 ? aliases : [text.fromJson(entry.id)] }
  if (entry.kind !== 'purchase' || normalizeIso4217Currency(payload.currency)) return whole
  const { currency: _, value = null, ...rest } = payload
  return {
    ...whole,
    payload: rest,
    delivery_state: 'awaitingCurrency',
    candidate_value: entry.candidate_value ?? value,
  }
}

/** An event that is not delivered yet. */
export const OutboxEntry = record(
  'OutboxEntry',
  {
    kind,
    id: text,
    /** Every id under which the same event may come again. */
    aliases: list(text),
    payload: json,
    userId: nullable(text),
    createdAt: dateTime,
    // Older versions wrote down that an entry was sent before they removed it.
    deliveryConfirmed: withDefault(bool, false),
    deliveryState: withDefault(enumeration(['ready', 'awaitingCurrency']), 'ready'),
    storeProductId: nullable(text),
    /** What a purchase was worth, as long as its currency is not known. */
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

/** A purchase that was given up, for whoever looks into the phone. */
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

/** Without what is too old or too much. A purchase leaves a dead letter behind. */
function pruned({ pending, delivered, deadLetters }: Outbox, time: DateTime): Outbox {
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
    delivered: delivered.filter(({ deliveredAt }) => !isOlder(deliveredAt, 180)).slice(-maxDelivered),
    deadLetters: [...deadLetters, ...letters].slice(-maxDeadLetters),
  }
}

/**
 * Changes what is stored, one change at a time in all tabs, and answers what it has become. It fails when the document
 * can be neither read nor written; what cannot be read is never written over.
 */
export const updateOutbox = (edit: (outbox: Outbox, time: DateTime) => Outbox = (outbox) => outbox): Promise<Outbox> =>
  withLock(key, async () => {
    const stored = await withTimeout(timeLimit, globalStorage.loadData(key), 'The outbox was not read in time')
    const time = toUtc(now())
    const before = stored ? Outbox.fromJson(JSON.parse(stored)) : emptyOutbox
    const after = pruned(edit(pruned(before, time), time), time)
    const text = JSON.stringify(Outbox.toJson(after))
    if (text !== stored) {
      await withTimeout(timeLimit, globalStorage.saveData(key, text), 'The outbox was not written in time')
    }
    return after
  })
