import { currentUserId } from '#/backend/session'
import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { analytics, type EventValue } from '#/platform/analytics'

import { eventParameters } from '../parameters'
import { setAnalyticsUser } from '../user'
import type { OutboxEntry } from './storage'

const timeLimit = 5_000

const eventNames = {
  purchase: 'purchase',
  earnVirtualCurrency: 'earn_virtual_currency',
  login: 'login',
  signUp: 'sign_up',
} as const

const inTime = <Result>(work: Promise<Result>) =>
  withTimeout(timeLimit, work, 'The reports did not take an event in time')

const textOf = (value: JsonValue | undefined) => (typeof value === 'string' ? value : null)
const numberOf = (value: JsonValue | undefined) => (typeof value === 'number' ? value : null)

function itemOf(item: JsonObject) {
  const { item_id, item_name, virtual_currency_name, base_amount, bonus_amount } = item
  return eventParameters(
    { item_id: textOf(item_id), item_name: textOf(item_name), virtual_currency_name: textOf(virtual_currency_name) },
    { base_amount: numberOf(base_amount), bonus_amount: numberOf(bonus_amount) },
  )
}

function parametersOf({ kind, payload }: OutboxEntry): Readonly<Record<string, EventValue>> {
  if (kind !== 'purchase') return (payload.parameters ?? {}) as Record<string, string | number>
  const items = Array.isArray(payload.items) ? payload.items.filter(isJsonObject).map(itemOf) : []
  return { ...(payload as Record<string, string | number>), items }
}

/** Hands an event to the service; fails when it was not taken in time. */
export async function sendEntry(entry: OutboxEntry): Promise<void> {
  const send = async () => {
    const service = await analytics()
    await service.logEvent(eventNames[entry.kind], parametersOf(entry))
  }
  if (entry.kind !== 'login' && entry.kind !== 'signUp') return inTime(send())
  // It belongs to whoever signed in, even when somebody else has come meanwhile.
  const properties = isJsonObject(entry.payload.user_properties) ? entry.payload.user_properties : {}
  const identified = setAnalyticsUser(entry.userId, textOf(properties.language) ?? undefined)
  const restore = () => setAnalyticsUser(currentUserId())
  try {
    await inTime(identified)
    await inTime(send())
  } finally {
    // After the other one, however long that takes.
    const restored = identified.then(restore, restore)
    await inTime(restored).catch((error: unknown) => logger.error('The reports know the wrong person', error))
  }
}
