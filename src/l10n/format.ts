import { serverNow } from '#/backend/server-clock'
import type { DateTime } from '#/core/date-time'

import { texts } from './texts'

/** Without `Intl.NumberFormat`, whose tables alone take a cheap phone a tenth of a second to open. */
const grouped = (whole: number | bigint) => String(whole).replaceAll(/\B(?=(\d{3})+$)/g, ',')

/** 1234567 as "1,234,567", the same in every language. A text that holds no whole number throws. */
export const formatCount = (value: number | bigint | string) => {
  if (typeof value === 'number') return grouped(Math.round(value))
  if (typeof value === 'bigint') return grouped(value)
  if (!/^[+-]?\d+$/.test(value.trim())) throw new SyntaxError(`Not a whole number: "${value}"`)
  return grouped(BigInt(value.trim().replace('+', '')))
}

/** How long ago a time was, in its largest whole unit; what lies ahead counts as "just now". */
export const formatTimeAgo = (time: DateTime) => {
  const minutes = Math.floor((serverNow().micros - time.micros) / 60_000_000)
  const t = texts()
  if (minutes >= 24 * 60) return t.daysAgo(Math.floor(minutes / (24 * 60)))
  if (minutes >= 60) return t.hoursAgo(Math.floor(minutes / 60))
  return minutes >= 1 ? t.minutesAgo(minutes) : t.justNow
}
