import { logger } from '#/core/logger'

/** Runs one stage of the start and writes how long it took, whether it succeeded or not. */
export async function runStartupStage<Result>(name: string, body: () => Result | Promise<Result>): Promise<Result> {
  const start = performance.now()
  try {
    return await body()
  } finally {
    logger.info(`[Startup] stage=${name} elapsed_ms=${Math.trunc(performance.now() - start)}`)
  }
}

type RunStage = (name: string, body: () => unknown) => Promise<void>

/** Stages that run once each: one that is running is joined, and only one that failed runs again. */
export function retryableStages(): RunStage {
  const attempts = new Map<string, Promise<void>>()
  return (name, body) => {
    const running = attempts.get(name)
    if (running) return running
    const attempt = Promise.resolve()
      .then(body)
      .then(
        () => undefined,
        (error: unknown) => {
          attempts.delete(name)
          throw error
        },
      )
    attempts.set(name, attempt)
    return attempt
  }
}
