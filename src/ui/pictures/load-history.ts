import { now } from '#/core/date-time'
import { parseUrl } from '#/core/url'

const MAX_FAILURES = 15
const MAX_ADDRESSES = 2000
const REMEMBERED_MICROS = 2 * 3600 * 1_000_000

const failures = new Map<string, number[]>()

/** Whether a host lets pages read its pictures, and not only show them. */
const readableHosts = new Map<string | undefined, boolean>()

const hostOf = (address: string) => parseUrl(address)?.host

/** Whether to ask for a picture in the way that captures need, which some hosts refuse: until one has, everybody may try. */
export const shouldRequestCors = (address: string) => readableHosts.get(hostOf(address)) !== false

/** A host that has once allowed it is not given up for a single picture. */
export function recordSuccess(address: string, withCors: boolean): void {
  if (withCors || !readableHosts.has(hostOf(address))) readableHosts.set(hostOf(address), withCors)
}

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
