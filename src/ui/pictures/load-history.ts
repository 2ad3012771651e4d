import { now } from '#/core/date-time'

const MAX_FAILURES = 15
const MAX_ADDRESSES = 2000
const REMEMBERED_MICROS = 2 * 3600 * 1_000_000

const failures = new Map<string, number[]>()

/** Remembers a failure, so that an address that keeps failing is left alone for two hours by every picture on every page. */
export function recordFailure(address: string): void {
  const times = recentFailures(address)
  failures.delete(address)
  if (failures.size >= MAX_ADDRESSES) failures.delete(failures.keys().next().value!)
  failures.set(address, [...times.slice(1 - MAX_FAILURES), now().micros])
}

export const shouldRetry = (retryCount: number, maxRetries: number, address: string) =>
  retryCount < maxRetries && recentFailures(address).length < MAX_FAILURES

/** 750 ms before the first retry, half as long again before each further one, at most 30 s. */
export const retryDelay = (retryNumber: number) => Math.min(Math.trunc(500 * 1.5 ** retryNumber), 30_000)

function recentFailures(address: string): number[] {
  const oldest = now().micros - REMEMBERED_MICROS
  return (failures.get(address) ?? []).filter((time) => time > oldest)
}
