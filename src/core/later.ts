import { logger } from '#/core/logger'

/** The first screen needs the phone and the network for itself. */
const WAIT = 3_000

/** Begins what nobody waits for, and what does not weigh on the first screen. */
export function later(run: () => Promise<unknown>): void {
  setTimeout(() => {
    run().catch((error: unknown) => logger.warning('Something that was left for later failed', error))
  }, WAIT)
}
