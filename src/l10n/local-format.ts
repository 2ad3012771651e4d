import { toDate, type DateTime } from '#/core/date-time'

// Written as each language writes them. Their tables are slow to open: the first screen uses `formatCount` instead.

const tag = (locale: string) => locale.replace('_', '-')

/** An amount of any size in the locale's own digits and groups. */
export const formatGroupedAmount = (amount: bigint, locale: string): string =>
  new Intl.NumberFormat(tag(locale)).format(amount)

/** A moment on this phone's clock, in words: "20 December 2026 at 7:30 pm". */
export const formatLongDateTime = (time: DateTime, locale: string): string =>
  new Intl.DateTimeFormat(tag(locale), { dateStyle: 'long', timeStyle: 'short' }).format(toDate(time))

/** A moment on this phone's clock: the locale's date, and the time from 00:00 to 23:59. */
export function formatLocalDateTime(time: DateTime, locale: string): string {
  const [date, clock] = [
    new Intl.DateTimeFormat(tag(locale), { year: 'numeric', month: 'numeric', day: 'numeric' }),
    new Intl.DateTimeFormat(tag(locale), { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
  ]
  return `${date.format(toDate(time))} ${clock.format(toDate(time))}`
}
