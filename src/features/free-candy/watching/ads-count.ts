import { invokeFunction } from '#/backend'
import { formatDateTime, parseDateTime } from '#/core/date-time'
import { bool, int, mapOf, nullable, record, text, withDefault } from '#/core/record'

const PerHourAndDay = record('AdsPerHourAndDay', { hourly: nullable(int), daily: nullable(int) })

/** The response of `check-ads-count`. */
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
  /** The number of ads that the user has watched. Null if the server did not send it. */
  readonly watchedInHour: number | null
  readonly watchedInDay: number | null
  /** When the next ad is available, in the phone's time zone: "2026-12-22 17:00:00". */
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

/** Resolves to 'allowed' if the user may watch another ad now, and otherwise to the reason. */
export async function checkAdsLimit(platform: string): Promise<'allowed' | 'disabled' | AdsLimit> {
  const response = await invokeFunction('check-ads-count', { query: { platform, os: 'android' } })
  const { disabled, allowed, limits, counts, nextAvailableTime } = AdsCount.fromJson(response || {})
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
