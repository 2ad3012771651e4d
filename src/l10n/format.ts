import { serverNow } from '#/backend/server-clock'
import type { DateTime } from '#/core/date-time'
import { supportedLanguage, languages } from '#/settings/languages'

import { currentLocale, texts } from './texts'

/** `Intl` knows it too, but needs a tenth of a second for its first number on a low-end phone. */
const hasDecimalComma = () => languages[supportedLanguage(currentLocale())].hasDecimalComma

const grouped = (whole: number | bigint) =>
  String(whole).replace(/\B(?=(\d{3})+(?!\d))/g, hasDecimalComma() ? '.' : ',')

/** Formats 1234567 as "1,234,567" or "1.234.567". Throws if a string is not an integer. */
export const formatCount = (value: number | bigint | string) => {
  if (typeof value === 'number') return grouped(Math.round(value))
  if (typeof value === 'bigint') return grouped(value)
  if (!/^[+-]?\d+$/.test(value.trim())) throw new SyntaxError(`Not a whole number: "${value}"`)
  return grouped(BigInt(value.trim().replace('+', '')))
}

/** Formats 12.345 with one decimal as "12.3" or "12,3". */
export const formatDecimal = (value: number, decimals: number) =>
  value.toFixed(decimals).replace('.', hasDecimalComma() ? ',' : '.')

/** Returns the age of a time in its largest whole unit. A time in the future is "just now". */
export const formatTimeAgo = (time: DateTime) => {
  const minutes = Math.floor((serverNow().micros - time.micros) / 60_000_000)
  const t = texts()
  if (minutes >= 24 * 60) return t.daysAgo(Math.floor(minutes / (24 * 60)))
  if (minutes >= 60) return t.hoursAgo(Math.floor(minutes / 60))
  return minutes >= 1 ? t.minutesAgo(minutes) : t.justNow
}
