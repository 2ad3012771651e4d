/** An instant to the microsecond. `isUtc` says whether it was written as UTC or as a local time. */
export interface DateTime {
  /** Microseconds since 1970. */
  readonly micros: number
  readonly isUtc: boolean
}

/** In microseconds. */
export const DAY = 86_400_000_000

/** In microseconds. Korea has no daylight saving time. */
export const KOREA_OFFSET = 9 * 3_600_000_000

const isoText =
  /^([+-]?\d{4,6})-(\d\d)-(\d\d)(?:[T ](\d\d)(?::?(\d\d)(?::?(\d\d)(?:\.(\d+))?)?)?(Z|[+-]\d\d(?::?\d\d)?)?)?$/

/** By this phone's clock, which may be wrong. For the time that users share, see `serverNow`. */
export const now = (): DateTime => ({ micros: Date.now() * 1000, isUtc: false })

export const toDate = (time: DateTime): Date => new Date(Math.floor(time.micros / 1000))

const fromDate = (date: Date): DateTime => ({ micros: date.getTime() * 1000, isUtc: false })

/** Local midnight. A day that does not exist (month 13) rolls over. */
export function localDate(year: number, month: number, day: number): DateTime {
  const date = new Date(0)
  date.setFullYear(year, month - 1, day)
  date.setHours(0, 0, 0, 0)
  return fromDate(date)
}

export const toUtc = (time: DateTime): DateTime => ({ micros: time.micros, isUtc: true })

/** Parses ISO 8601. With "Z" or an offset the result is UTC, without one it is local. */
export function parseDateTime(text: string): DateTime {
  const parts = isoText.exec(text)
  if (!parts) throw new SyntaxError('Invalid date format')
  const [, year, month, day, hours = 0, minutes = 0, seconds = 0, fraction = '', zone] = parts
  // Setters, because `Date.UTC` and the constructor map the years 0 to 99 to 1900 to 1999.
  const date = new Date(0)
  if (zone) {
    date.setUTCFullYear(Number(year), Number(month) - 1, Number(day))
    date.setUTCHours(Number(hours), Number(minutes) - offsetMinutes(zone), Number(seconds), 0)
  } else {
    date.setFullYear(Number(year), Number(month) - 1, Number(day))
    date.setHours(Number(hours), Number(minutes), Number(seconds), 0)
  }
  return { micros: date.getTime() * 1000 + Number(fraction.slice(0, 6).padEnd(6, '0')), isUtc: zone !== undefined }
}

function offsetMinutes(zone: string): number {
  if (zone === 'Z' || zone === '+00:00') return 0
  const minutes = Number(zone.slice(1, 3)) * 60 + Number(zone.slice(3).replace(':', ''))
  return zone.startsWith('-') ? -minutes : minutes
}

/** ISO 8601 with milliseconds, or microseconds if there are any. Only a UTC time ends with "Z". */
export function formatDateTime(time: DateTime): string {
  const date = toDate(time)
  const micros = time.micros - date.getTime() * 1000
  const text = (time.isUtc ? date : localAsUtc(date)).toISOString().slice(0, -1)
  return text + (micros ? String(micros).padStart(3, '0') : '') + (time.isUtc ? 'Z' : '')
}

/** Returns the date whose UTC fields equal the local fields of `date`. */
function localAsUtc(date: Date): Date {
  const shown = new Date(0)
  shown.setUTCFullYear(date.getFullYear(), date.getMonth(), date.getDate())
  shown.setUTCHours(date.getHours(), date.getMinutes(), date.getSeconds(), date.getMilliseconds())
  return shown
}
