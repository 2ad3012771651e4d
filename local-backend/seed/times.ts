const hour = 3_600_000
const day = 24 * hour
const seoul = 9 * hour

/** That many days from now; a past one is negative. */
export const inDays = (days: number): string => new Date(Date.now() + days * day).toISOString()

/** A time of day in Korea, that many days from today there. */
export function inKorea(days: number, hours: number, minutes = 0): string {
  const today = Math.floor((Date.now() + seoul) / day)
  return new Date((today + days) * day + hours * hour + minutes * 60_000 - seoul).toISOString()
}
