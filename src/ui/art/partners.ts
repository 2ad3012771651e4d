import orzaMark from './orza-mark.svg'
import orza from './orza.svg'

/** Logos of partners by the name that the backend gives. Partners without one are shown by name. */
export const PARTNER_LOGOS: Readonly<Record<string, string | undefined>> = { orza }

/** The same without letters, for where a logo is no larger than an icon. */
export const PARTNER_MARKS: typeof PARTNER_LOGOS = { orza: orzaMark }
