import { serverNow } from '#/backend/server-clock'
import { useServerTime } from '#/backend/use-server-time'
import { DAY, type DateTime } from '#/core/date-time'

import { formatTimeAgo } from './format'

const UNITS = [DAY, DAY / 24]
const MINUTE = DAY / 24 / 60

/** Returns when the result of `formatTimeAgo` changes next. */
function nextChange(time: DateTime): DateTime {
  const age = serverNow().micros - time.micros
  const unit = UNITS.find((one) => age >= one) ?? MINUTE
  return { ...time, micros: time.micros + (Math.floor(age / unit) + 1) * unit }
}

/** Like `formatTimeAgo`, but re-renders the component whenever the text changes. */
export function useTimeAgo(time: DateTime | null): string {
  useServerTime([time && nextChange(time)])
  return time ? formatTimeAgo(time) : ''
}
