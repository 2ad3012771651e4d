const hour = 3_600_000
const day = 24 * hour
const seoul = 9 * hour

/** Negative for the past. */
export const inDays = (days: number): string => new Date(Date.now() + days * day).toISOString()

const todayInKorea = () => Math.floor((Date.now() + seoul) / day)

/** A time of day in Korea, `days` after today. */
export const inKorea = (days: number, hours: number, minutes = 0): string =>
  new Date((todayInKorea() + days) * day + hours * hour + minutes * 60_000 - seoul).toISOString()

/** The ISO weekday in Korea (1 is Monday), `days` after today. */
export const weekdayInKorea = (days: number): number => ((todayInKorea() + days + 3) % 7) + 1
