import { formatDateTime, now, toUtc, type DateTime } from '#/core/date-time'

/** In milliseconds: server time minus phone time, estimated from the responses. */
let offset = 0

/**
 * Narrows the estimate by a response's `Date` header, which has whole seconds: the response was created within that
 * second, between `sentAt` and `arrivedAt`. An estimate that fits is kept, so that countdowns do not jitter.
 */
export function syncServerClock(date: string | null, sentAt: number, arrivedAt: number): void {
  const second = Date.parse(date ?? '')
  if (Number.isNaN(second)) return
  offset = Math.min(Math.max(offset, second - arrivedAt), second + 999 - sentAt)
}

/** The current time by the backend's clock. Use it for all times that users share, such as the end of a vote. */
export const serverNow = (): DateTime => ({ ...now(), micros: now().micros + Math.round(offset) * 1000 })

/** `serverNow` as ISO 8601 in UTC, for table columns. */
export const serverTimestamp = (): string => formatDateTime(toUtc(serverNow()))
