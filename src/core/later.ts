import { logger } from '#/core/logger'

/** In milliseconds. Until then the first screen needs the processor and the network. */
const DELAY = 3_000

/** Defers work that the first screen does not need. Never throws: a failure is logged. */
export function later(run: () => Promise<unknown>): void {
  setTimeout(() => {
    run().catch((error: unknown) => logger.warning('Deferred work failed', error))
  }, DELAY)
}
