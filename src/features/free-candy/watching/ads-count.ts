import { invokeFunction } from '#/backend'
import { formatDateTime, parseDateTime } from '#/core/date-time'
import { bool, int, mapOf, nullable, record, text, withDefault } from '#/core/record'

const PerHourAndDay = record('AdsPerHourAndDay', { hourly: nullable(int), daily: nullable(int) })

/** What the server says when somebody wants to watch one more advert. */
const AdsCount = record('AdsCount', {
  disabled: withDefault(bool, false),
  allowed: withDefault(bool, false),
  limits: withDefault(mapOf(PerHourAndDay), {}),
  counts: withDefault(mapOf(PerHourAndDay), {}),
  nextAvailableTime: nullable(text, { key: 'nextAvailableTime' }),
})

export interface AdsLimit {
  readonly hourly: number
  readonly daily: number
  /** How many were watched; nothing when that is not known. */
  readonly watchedInHour: number | null
  readonly watchedInDay: number | null
  /** On this phone's clock: "2026-12-22 17:00:00". */
  readonly next: string | null
}

function localTime(time: string | null): string | null {
  try {
    return (
      time &&
      formatDateTime({ ...parseDateTime(time), isUtc: false })
        .slice(0, 19)
        .replace('T', ' ')
    )
  } catch {
    return null
  }
}

/** Whether one more advert may be watched now, or else why not. */
export async function checkAdsLimit(platform: string): Promise<'allowed' | 'disabled' | AdsLimit> {
  const answer = await invokeFunction('check-ads-count', { query: { platform, os: 'android' } })
  const { disabled, allowed, limits, counts, nextAvailableTime } = AdsCount.fromJson(answer || {})
  if (disabled) return 'disabled'
  if (allowed) return 'allowed'
  return {
    hourly: limits[platform]?.hourly ?? 10,
    daily: limits[platform]?.daily ?? 120,
    watchedInHour: counts[platform]?.hourly ?? null,
    watchedInDay: counts[platform]?.daily ?? null,
    next: localTime(nextAvailableTime),
  }
}
