import { parseDateTime, type DateTime } from '#/core/date-time'
import type { JsonObject } from '#/core/json'
import { dateTime, list, type Field } from '#/core/record'

/** A response about money that breaks the contract. No part of it may be applied. */
export class ContractError extends Error {
  override readonly name = 'ContractError'
}

const braces = (keys: readonly string[]) => `{${keys.join(', ')}}`

/** Throws unless the object has exactly these keys. Pass it to a record as `prepare`. */
export function ensureExactContractKeys(json: JsonObject, expected: readonly string[]): JsonObject {
  const got = Object.keys(json)
  if (got.length === expected.length && expected.every((key) => Object.hasOwn(json, key))) return json
  throw new ContractError(`Contract keys differ: expected ${braces(expected)}, got ${braces(got)}`)
}

/** Like `ensureExactContractKeys`, but optional keys may be missing: they are null in the result. */
export function ensureContractKeys(
  json: JsonObject,
  required: readonly string[],
  optional: readonly string[],
): JsonObject {
  const got = Object.keys(json)
  const known = [...required, ...optional]
  if (required.every((key) => Object.hasOwn(json, key)) && got.every((key) => known.includes(key))) {
    return Object.fromEntries(known.map((key) => [key, json[key] ?? null]))
  }
  throw new ContractError(
    `Contract keys differ: required ${braces(required)}, optional ${braces(optional)}, got ${braces(got)}`,
  )
}

/** An amount of any size, sent as decimal text. */
export const walletAmount: Field<bigint> = {
  fromJson(json) {
    if (typeof json === 'string' && /^-?[0-9]+$/.test(json)) return BigInt(json)
    throw new ContractError('Wallet amount must be a decimal string')
  },
  toJson: String,
  equals: (a, b) => a === b,
}

/** The price paid, in the currency of the purchase. The only amount that may have a fraction. */
export const revenueValue: Field<number> = {
  fromJson(json) {
    if (typeof json === 'string' && /^\d+(\.\d+)?$/.test(json)) return Number(json)
    throw new ContractError('Purchase revenue value must be a decimal string')
  },
  toJson: String,
  equals: (a, b) => a === b,
}

export function requireStrictInt(value: unknown, name: string): number {
  if (Number.isInteger(value)) return value as number
  throw new ContractError(`${name} must be an integer without a fractional part, got ${String(value)}`)
}

const strictIntNamed = (name: string): Field<number> => ({
  fromJson: (json) => requireStrictInt(json, name),
  toJson: (value) => value,
  equals: (a, b) => a === b,
})

export const strictInt = strictIntNamed('value')

const strictInts = list(strictIntNamed('list item'))
export const strictIntList: Field<readonly number[]> = {
  ...strictInts,
  fromJson(json) {
    if (!Array.isArray(json)) throw new ContractError(`Expected a JSON array, got ${String(json)}`)
    return strictInts.fromJson(json)
  },
}

const rfc3339 = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2}):(\d{2})(?:\.\d+)?(?:Z|([+-])(\d{2}):(\d{2}))$/

/** Strict RFC 3339: the offset is required, and the date must exist in the calendar. */
export function parseRfc3339Timestamp(value: unknown): DateTime {
  if (typeof value !== 'string') {
    throw new ContractError(`value must be an RFC3339 timestamp string, got ${String(value)}`)
  }
  const parts = rfc3339.exec(value)
  if (!parts) throw new ContractError(`value must be an RFC3339 timestamp with an explicit UTC offset, got ${value}`)
  const clock = value.slice(0, 19)
  // A day or hour that does not exist rolls over, so formatting the result gives another text.
  if (!new Date(parseDateTime(`${clock}Z`).micros / 1000).toISOString().startsWith(clock)) {
    throw new ContractError(`value is not a valid calendar timestamp, got ${value}`)
  }
  if (Number(parts[8] ?? 0) > 23 || Number(parts[9] ?? 0) > 59) {
    throw new ContractError(`value has an out-of-range UTC offset, got ${value}`)
  }
  return parseDateTime(value)
}

export const eventTime: Field<DateTime> = { ...dateTime, fromJson: parseRfc3339Timestamp }
