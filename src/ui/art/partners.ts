import orza from './orza.svg'

/** Logos of partners by the name that the backend gives. Partners without one are shown by name. */
export const PARTNER_LOGOS: Readonly<Record<string, string | undefined>> = { orza }
