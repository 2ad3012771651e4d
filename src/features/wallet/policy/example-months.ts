import { toDate, type DateTime } from '#/core/date-time'

const korea = 9 * 3_600_000_000

/** Puts the present month in Korea and the two that follow into a text that has places for them. */
export function withExampleMonths(text: string, time: DateTime): string {
  const present = toDate({ micros: time.micros + korea, isUtc: true }).getUTCMonth()
  const month = (later: number) => String(((present + later) % 12) + 1)
  return text
    .replaceAll(/__THE_MONTH_AFTER_NEXT__/gi, month(2))
    .replaceAll(/__NEXT_MONTH__/gi, month(1))
    .replaceAll(/__MONTH__/gi, month(0))
}
