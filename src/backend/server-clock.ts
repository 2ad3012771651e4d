import { formatDateTime, now, toUtc, type DateTime } from '#/core/date-time'

/** Milliseconds by which the backend's clock is ahead of this phone's, as far as its answers have told. */
let ahead = 0

/**
 * Learns from an answer's `Date`, which names whole seconds: the answer was made within that second, after the request
 * had left and before it arrived. A guess that fits stays, so that countdowns do not tremble.
 */
export function syncServerClock(date: string | null, sentAt: number, arrivedAt: number): void {
  const second = Date.parse(date ?? '')
  if (Number.isNaN(second)) return
  ahead = Math.min(Math.max(ahead, second - arrivedAt), second + 999 - sentAt)
}

/** The present time by the backend's clock. What people share, such as the end of a vote, goes by it. */
export const serverNow = (): DateTime => ({ ...now(), micros: now().micros + Math.round(ahead) * 1000 })

/** The same, as the backend's tables take it. */
export const serverTimestamp = (): string => formatDateTime(toUtc(serverNow()))
