export class TimeoutError extends Error {
  override readonly name = 'TimeoutError'
}

/** Waits at most so long; what is waited for goes on by itself. */
export async function withTimeLimit<Result>(
  milliseconds: number,
  work: Promise<Result>,
  message: string,
): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new TimeoutError(message)), milliseconds)
  })
  try {
    return await Promise.race([work, limit])
  } finally {
    clearTimeout(timer)
  }
}

/** Time that the native calls of one flow share, so that together they never hold up the start for longer. */
export function startupMachineBudget(total = 5_000, clock = () => performance.now()) {
  let spent = 0
  const remaining = () => Math.max(0, total - spent)
  return {
    remaining,
    async run<Result>(name: string, operation: () => Promise<Result>): Promise<Result> {
      const limit = remaining()
      if (limit === 0) throw new TimeoutError(`Startup machine-operation budget exhausted before ${name}`)
      const start = clock()
      try {
        return await withTimeLimit(limit, operation(), `Startup machine-operation budget exhausted during ${name}`)
      } finally {
        spent += Math.min(Math.max(0, clock() - start), limit)
      }
    },
  }
}
