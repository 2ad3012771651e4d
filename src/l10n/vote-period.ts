import { toDate, type DateTime } from '#/core/date-time'
import { timezoneAbbreviation } from '#/l10n'

interface PeriodOptions {
  readonly withSeconds?: boolean
  readonly withZone?: boolean
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Returns the local time in a format that is the same in every language: "2026.12.18 10:00 KST". */
export function formatVoteDateTime(
  time: DateTime | null,
  { withSeconds = false, withZone = true }: PeriodOptions = {},
): string {
  if (!time) return ''
  const date = toDate(time)
  const day = [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('.')
  const clock = [date.getHours(), date.getMinutes(), ...(withSeconds ? [date.getSeconds()] : [])]
    .map(twoDigits)
    .join(':')
  return `${day} ${clock}${withZone ? ` ${timezoneAbbreviation(-date.getTimezoneOffset())}` : ''}`
}

/** Returns an empty string if the start or the end is missing. */
export const formatVotePeriod = (start: DateTime | null, stop: DateTime | null): string =>
  start && stop ? `${formatVoteDateTime(start, { withZone: false })} ~ ${formatVoteDateTime(stop)}` : ''
