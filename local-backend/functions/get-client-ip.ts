import type { EdgeFunction } from '../server/edge-function'

/** Returns the public IP address of the device. */
export const handle: EdgeFunction = async ({ ip }) => Response.json({ ip })
