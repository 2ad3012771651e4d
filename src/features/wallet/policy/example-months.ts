import { KOREA_OFFSET, toDate, type DateTime } from '#/core/date-time'
import { formatMonth } from '#/l10n/local-format'
import { supportedLanguage, languages } from '#/settings/languages'

/** Replaces the placeholders in the text by the current month in Korea and the two months after it. */
export function withExampleMonths(text: string, time: DateTime, locale: string): string {
  const current = toDate({ micros: time.micros + KOREA_OFFSET, isUtc: true }).getUTCMonth()
  const month = (offset: number) => {
    const number = ((current + offset) % 12) + 1
    return languages[supportedLanguage(locale)].namesMonths ? formatMonth(number, locale) : String(number)
  }
  return text
    .replaceAll(/__THE_MONTH_AFTER_NEXT__/gi, month(2))
    .replaceAll(/__NEXT_MONTH__/gi, month(1))
    .replaceAll(/__MONTH__/gi, month(0))
}
