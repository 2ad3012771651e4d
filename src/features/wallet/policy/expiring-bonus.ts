import { queryOptions } from '@tanstack/react-query'

import { invokeFunction } from '#/backend'
import type { JsonObject } from '#/core/json'
import { extractJsonRows } from '#/core/record'

export interface ExpiringBonus {
  /** On that day, as text: "2027-01-15". */
  readonly day: string
  readonly amount: number
}

const monthOf = ({ prediction_month }: JsonObject) => (typeof prediction_month === 'string' ? prediction_month : '')
const amountOf = ({ expiring_amount }: JsonObject) => (typeof expiring_amount === 'number' ? expiring_amount : 0)

async function fetchExpiringBonus(): Promise<readonly ExpiringBonus[]> {
  const answer = await invokeFunction('expiring-bonus', { body: {} })
  const months = extractJsonRows(typeof answer === 'string' ? JSON.parse(answer) : answer)
  if (!months) throw new TypeError('Unexpected response format')
  return months
    .map((month) => ({ day: `${monthOf(month)}-15`, amount: amountOf(month) }))
    .sort((a, b) => a.day.localeCompare(b.day))
}

/** How much of a person's bonus candy expires when, the nearest day first. */
export const expireBonusProvider = (userId: string | null) =>
  queryOptions({ queryKey: ['expireBonusProvider', userId], queryFn: fetchExpiringBonus, enabled: userId !== null })
