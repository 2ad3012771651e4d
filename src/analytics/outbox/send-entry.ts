/*
 * Turns a stored outbox entry into a call of the analytics service, with a time limit on each
 * step. Purchases and earned candy are sent under whichever user is set. For a login or sign-up,
 * the entry's own user is set first and the current one restored afterwards, so these calls must
 * not overlap; the delivery run awaits them one by one. A rejection makes the delivery keep the
 * entry and retry it.
 */
import { currentUserId } from '#/backend/session'
import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { analytics, type EventValue } from '#/platform/analytics'

import { eventParameters } from '../parameters'
import { setAnalyticsUser } from '../user'
import type { OutboxEntry } from './storage'

/** In milliseconds. */
const TIMEOUT = 5_000

const eventNames = {
  purchase: 'purchase',
  earnVirtualCurrency: 'earn_virtual_currency',
  login: 'login',
  signUp: 'sign_up',
} as const

const withSendTimeout = <Result>(work: Promise<Result>) => withTimeout(TIMEOUT, work, 'The analytics service timed out')

const textOf = (value: JsonValue | undefined) => (typeof value === 'string' ? value : null)
const numberOf = (value: JsonValue | undefined) => (typeof value === 'number' ? value : null)

function itemOf(item: JsonObject) {
  const { item_id, item_name, virtual_currency_name, base_amount, bonus_amount } = item
  return eventParameters(
    { item_id: textOf(item_id), item_name: textOf(item_name), virtual_currency_name: textOf(virtual_currency_name) },
    { base_amount: numberOf(base_amount), bonus_amount: numberOf(bonus_amount) },
  )
}

/**
 * A purchase stores its parameters directly in the payload, the other kinds under `parameters`.
 * The casts check nothing at run time; only the items are rebuilt field by field, and a missing or
 * malformed list becomes empty.
 */
function parametersOf({ kind, payload }: OutboxEntry): Readonly<Record<string, EventValue>> {
  if (kind !== 'purchase') return (payload.parameters ?? {}) as Record<string, string | number>
  const items = Array.isArray(payload.items) ? payload.items.filter(isJsonObject).map(itemOf) : []
  return { ...(payload as Record<string, string | number>), items }
}

/** Sends an event to the analytics service. Rejects if that fails or times out. */
export async function sendEntry(entry: OutboxEntry): Promise<void> {
  const send = async () => {
    const service = await analytics()
    await service.logEvent(eventNames[entry.kind], parametersOf(entry))
  }
  if (entry.kind !== 'login' && entry.kind !== 'signUp') return withSendTimeout(send())
  // The event belongs to the user who signed in, even if another user has signed in since.
  const properties = isJsonObject(entry.payload.user_properties) ? entry.payload.user_properties : {}
  const identified = setAnalyticsUser(entry.userId, textOf(properties.language) ?? undefined)
  // Reads the current user when it runs, so a change of user during sending is respected.
  const restore = () => setAnalyticsUser(currentUserId())
  try {
    await withSendTimeout(identified)
    await withSendTimeout(send())
  } finally {
    // Must run after `identified`, which may take longer than its timeout.
    const restored = identified.then(restore, restore)
    // A failure here is only logged. If it were thrown, an event that was already sent would count
    // as failed and be sent again.
    await withSendTimeout(restored).catch((error: unknown) =>
      logger.error('Restoring the analytics user failed', error),
    )
  }
}
