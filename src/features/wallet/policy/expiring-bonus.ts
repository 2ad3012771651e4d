import { queryOptions } from '@tanstack/react-query'

import { invokeFunction } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { parseDateTime, type DateTime } from '#/core/date-time'
import { isJsonObject } from '#/core/json'
import { number, record, text, withDefault } from '#/core/record'

export interface ExpiringBonus {
  readonly expiresAt: DateTime
  readonly amount: number
}

const ExpiringMonth = record('ExpiringMonth', { predictionMonth: text, expiringAmount: withDefault(number, 0) })

function parseMonth(row: unknown): ExpiringBonus {
  const { predictionMonth, expiringAmount } = ExpiringMonth.fromJson(row)
  // Always at the start of the 15th in Korea.
  return { expiresAt: parseDateTime(`${predictionMonth}-15T00:00:00+09:00`), amount: expiringAmount }
}

/** The response is a list of months, or has one under "data". */
export function parseExpiringBonus(response: unknown): readonly ExpiringBonus[] {
  const months: unknown = isJsonObject(response) ? response.data : response
  if (!Array.isArray(months)) throw new TypeError('Unexpected response format')
  return parseRows<unknown, ExpiringBonus>(months, parseMonth).sort((a, b) => a.expiresAt.micros - b.expiresAt.micros)
}

async function fetchExpiringBonus(): Promise<readonly ExpiringBonus[]> {
  // The page shows the expiry rules only after this request, so it must not take long.
  const response = await invokeFunction('expiring-bonus', { body: {}, timeout: 6_000 })
  return parseExpiringBonus(typeof response === 'string' ? JSON.parse(response) : response)
}

/** The user's expiring bonus candy, sorted by date. */
export const expireBonusProvider = (userId: string | null) =>
  queryOptions({ queryKey: ['expireBonusProvider', userId], queryFn: fetchExpiringBonus, enabled: userId !== null })
