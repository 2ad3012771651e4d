const hour = 3_600_000
const day = 24 * hour
const seoul = 9 * hour

/** That many days from now; a past one is negative. */
export const inDays = (days: number): string => new Date(Date.now() + days * day).toISOString()

const todayInKorea = () => Math.floor((Date.now() + seoul) / day)

/** A time of day in Korea, that many days from today there. */
export const inKorea = (days: number, hours: number, minutes = 0): string =>
  new Date((todayInKorea() + days) * day + hours * hour + minutes * 60_000 - seoul).toISOString()

/** The day of the week in Korea, that many days from today there: 1 is Monday, 7 Sunday. */
export const weekdayInKorea = (days: number): number => ((todayInKorea() + days + 3) % 7) + 1
