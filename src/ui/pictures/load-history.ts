import { now } from '#/core/date-time'
import { parseUrl } from '#/core/url'

// Remembers for all images which URLs keep failing and which hosts support CORS.

const MAX_FAILURES = 15
const MAX_URLS = 2000
/** In microseconds. */
const FAILURE_LIFETIME = 2 * 3600 * 1_000_000

const failures = new Map<string, number[]>()

/** By host. Without CORS, a page can show an image but not copy it for a capture. */
const corsSupport = new Map<string | undefined, boolean>()

const hostOf = (url: string) => parseUrl(url)?.host

/** True unless images of this host have loaded only without CORS. */
export const shouldRequestCors = (url: string) => corsSupport.get(hostOf(url)) !== false

/** Once a host has supported CORS, a single image that loads only without it changes nothing. */
export function recordSuccess(url: string, withCors: boolean): void {
  if (withCors || !corsSupport.has(hostOf(url))) corsSupport.set(hostOf(url), withCors)
}

/** After 15 failures within two hours, no image retries the URL. */
export function recordFailure(url: string): void {
  const times = recentFailures(url)
  failures.delete(url)
  if (failures.size >= MAX_URLS) failures.delete(failures.keys().next().value!)
  failures.set(url, [...times.slice(1 - MAX_FAILURES), now().micros])
}

export const shouldRetry = (retryCount: number, maxRetries: number, url: string) =>
  retryCount < maxRetries && recentFailures(url).length < MAX_FAILURES

/** In milliseconds: 750 before the first retry, then 1.5 times as long each time, at most 30,000. */
export const retryDelay = (retryNumber: number) => Math.min(Math.trunc(500 * 1.5 ** retryNumber), 30_000)

function recentFailures(url: string): number[] {
  const oldest = now().micros - FAILURE_LIFETIME
  return (failures.get(url) ?? []).filter((time) => time > oldest)
}
