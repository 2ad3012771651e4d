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

function readMonth(row: unknown): ExpiringBonus {
  const { predictionMonth, expiringAmount } = ExpiringMonth.fromJson(row)
  // Always on the 15th, by the clock in Korea.
  return { expiresAt: parseDateTime(`${predictionMonth}-15T00:00:00+09:00`), amount: expiringAmount }
}

/** The months come bare or under "data". */
export function readExpiringBonus(answer: unknown): readonly ExpiringBonus[] {
  const months: unknown = isJsonObject(answer) ? answer.data : answer
  if (!Array.isArray(months)) throw new TypeError('Unexpected response format')
  return parseRows<unknown, ExpiringBonus>(months, readMonth).sort((a, b) => a.expiresAt.micros - b.expiresAt.micros)
}

async function fetchExpiringBonus(): Promise<readonly ExpiringBonus[]> {
  // Whoever wants to read the rules does not wait longer for their own candy.
  const answer = await invokeFunction('expiring-bonus', { body: {}, timeout: 6_000 })
  return readExpiringBonus(typeof answer === 'string' ? JSON.parse(answer) : answer)
}

/** How much of a person's bonus candy expires when, the nearest day first. */
export const expireBonusProvider = (userId: string | null) =>
  queryOptions({ queryKey: ['expireBonusProvider', userId], queryFn: fetchExpiringBonus, enabled: userId !== null })
