import type { EdgeFunction } from '../server/edge-function'

/** The address under which a phone is seen from outside. */
export const handle: EdgeFunction = async ({ ip }) => Response.json({ ip })
