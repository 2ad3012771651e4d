import { serverNow } from '#/backend/server-clock'
import { useServerTime } from '#/backend/use-server-time'
import { DAY, type DateTime } from '#/core/date-time'

import { formatTimeAgo } from './format'

const UNITS = [DAY, DAY / 24]
const A_MINUTE = DAY / 24 / 60

/** When `formatTimeAgo` next says something else. */
function nextChange(time: DateTime): DateTime {
  const age = serverNow().micros - time.micros
  const unit = UNITS.find((one) => age >= one) ?? A_MINUTE
  return { ...time, micros: time.micros + (Math.floor(age / unit) + 1) * unit }
}

/** `formatTimeAgo` on screen, where it stays right as time goes on. */
export function useTimeAgo(time: DateTime | null): string {
  useServerTime([time && nextChange(time)])
  return time ? formatTimeAgo(time) : ''
}
