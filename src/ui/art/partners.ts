import orzaMark from './orza-mark.svg'
import orza from './orza.svg'

/** By the partner's name in the backend. A partner without a logo is shown by name. */
export const PARTNER_LOGOS: Readonly<Record<string, string | undefined>> = { orza }

/** Logos without text, for the size of an icon. */
export const PARTNER_MARKS: typeof PARTNER_LOGOS = { orza: orzaMark }
