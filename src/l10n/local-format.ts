import { toDate, type DateTime } from '#/core/date-time'

// Formats numbers and dates for each locale with `Intl`. Its first use is slow, so the first screen uses `formatCount`.

/** `en-GB` is for web views without Burmese, which would otherwise use the language of the phone. */
const tag = (locale: string) => [locale.replace('_', '-'), 'en-GB']

/** Uses the digits and separators of the locale. */
export const formatGroupedAmount = (amount: bigint, locale: string): string =>
  new Intl.NumberFormat(tag(locale), { useGrouping: 'always' }).format(amount)

/** Returns the local time in the style of "20 December 2026 at 7:30 pm". */
export const formatLongDateTime = (time: DateTime, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { dateStyle: 'long', timeStyle: 'short', calendar: 'gregory' }).format(
    toDate(time),
  )

/** Returns the local date in the style of "20 December 2026". */
export const formatLongDate = (time: DateTime, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { year: 'numeric', month: 'long', day: 'numeric', calendar: 'gregory' }).format(
    toDate(time),
  )

/** Returns the name of a month. `month` is 1 to 12. */
export const formatMonth = (month: number, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { month: 'long' }).format(new Date(2000, month - 1))

const day = { month: 'numeric', day: 'numeric', calendar: 'gregory' } as const
const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const

/** Returns the local date in the locale's numeric format, and the local time from 00:00 to 23:59. */
export function formatLocalDateTime(time: DateTime, locale: string): string {
  const format = (options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(tag(locale), options).format(toDate(time))
  return `${format({ ...day, year: 'numeric' })} ${format(clock)}`
}

/** For periods that are defined in Korean time. Shown in that time zone, whatever the phone's. */
export function formatKoreanPeriod(start: DateTime, end: DateTime, locale: string): string {
  const format = (time: DateTime, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(tag(locale), { ...options, timeZone: 'Asia/Seoul' }).format(toDate(time))
  const rest = (time: DateTime) => `(${format(time, { weekday: 'short' })}) ${format(time, clock)}`
  return `${format(start, { ...day, year: 'numeric' })} ${rest(start)} – ${format(end, day)} ${rest(end)} KST`
}
