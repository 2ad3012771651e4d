import { toDate, type DateTime } from '#/core/date-time'

// Written as each language writes them. Their tables are slow to open: the first screen uses `formatCount` instead.

/** Web views without Burmese would write dates as the phone's own language does. */
const tag = (locale: string) => [locale.replace('_', '-'), 'en-GB']

/** An amount of any size in the locale's own digits and groups. */
export const formatGroupedAmount = (amount: bigint, locale: string): string =>
  new Intl.NumberFormat(tag(locale), { useGrouping: 'always' }).format(amount)

/** A moment on this phone's clock, in words: "20 December 2026 at 7:30 pm". */
export const formatLongDateTime = (time: DateTime, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { dateStyle: 'long', timeStyle: 'short', calendar: 'gregory' }).format(
    toDate(time),
  )

/** A day on this phone's calendar, in words: "20 December 2026". */
export const formatLongDate = (time: DateTime, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { year: 'numeric', month: 'long', day: 'numeric', calendar: 'gregory' }).format(
    toDate(time),
  )

/** The name of a month from 1 to 12. */
export const formatMonth = (month: number, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { month: 'long' }).format(new Date(2000, month - 1))

const day = { month: 'numeric', day: 'numeric', calendar: 'gregory' } as const
const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const

/** A moment on this phone's clock: the locale's date, and the time from 00:00 to 23:59. */
export function formatLocalDateTime(time: DateTime, locale: string): string {
  const format = (options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(tag(locale), options).format(toDate(time))
  return `${format({ ...day, year: 'numeric' })} ${format(clock)}`
}

/** From when to when something lasts that goes by the clock in Korea. */
export function formatKoreanPeriod(start: DateTime, end: DateTime, locale: string): string {
  const format = (time: DateTime, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(tag(locale), { ...options, timeZone: 'Asia/Seoul' }).format(toDate(time))
  const rest = (time: DateTime) => `(${format(time, { weekday: 'short' })}) ${format(time, clock)}`
  return `${format(start, { ...day, year: 'numeric' })} ${rest(start)} – ${format(end, day)} ${rest(end)} KST`
}
