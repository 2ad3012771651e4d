import { logger } from '#/core/logger'

/** Runs a stage of the start and logs its duration, also if it fails. */
export async function runStartupStage<Result>(name: string, body: () => Result | Promise<Result>): Promise<Result> {
  const start = performance.now()
  try {
    return await body()
  } finally {
    logger.info(`[Startup] stage=${name} elapsed_ms=${Math.trunc(performance.now() - start)}`)
  }
}

type RunStage = (name: string, body: () => unknown) => Promise<void>

/** Runs each stage once. Concurrent calls share one run, and only a failed stage runs again. */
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
