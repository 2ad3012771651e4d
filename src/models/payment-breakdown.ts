import { isJsonObject } from '#/core/json'
import { ContractError, ensureExactContractKeys } from '#/core/money'

export type PaymentBreakdownDimension = 'platform' | 'product'

export interface PaymentBreakdownItem {
  /** The platform or product that the row counts. */
  readonly key: string
  readonly payCount: bigint
  /** An exact amount as decimal text. */
  readonly revenueUsd: string
}

/** Throws if any row is invalid. */
export function readPaymentBreakdown(response: unknown): PaymentBreakdownItem[] {
  if (!Array.isArray(response)) throw new ContractError('Payment breakdown response must be a list')
  return response.map(parseItem)
}

function parseItem(row: unknown): PaymentBreakdownItem {
  if (!isJsonObject(row)) throw new ContractError('Payment breakdown row must be an object')
  const { key, pay_cnt, revenue_usd } = ensureExactContractKeys(row, ['key', 'pay_cnt', 'revenue_usd'])
  if (typeof key !== 'string' || key === '') throw new ContractError('Payment breakdown key must be a string')
  const payCount = parsePaymentCount(pay_cnt)
  if (typeof revenue_usd !== 'string' || !/^-?(?:0|[1-9][0-9]*)(?:\.[0-9]+)?$/.test(revenue_usd)) {
    throw new ContractError('Payment breakdown revenue_usd must be a decimal string')
  }
  return { key, payCount, revenueUsd: revenue_usd }
}

/** The database sends a count as text or as a number. A number too large to be exact is rejected. */
function parsePaymentCount(value: unknown): bigint {
  if (typeof value === 'string' && /^[0-9]+$/.test(value)) return BigInt(value)
  if (Number.isSafeInteger(value) && (value as number) >= 0) return BigInt(value as number)
  throw new ContractError('Payment breakdown pay_cnt must be a non-negative integer')
}
