export class TimeoutError extends Error {
  override readonly name = 'TimeoutError'
}

/**
 * Waits at most so long. Work given as a function ends with the wait, as far as it heeds the signal; a promise is what
 * others may be waiting for too, and goes on.
 */
export async function withTimeout<Result>(
  milliseconds: number,
  work: Promise<Result> | ((signal: AbortSignal) => Promise<Result>),
  message: string,
): Promise<Result> {
  const controller = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      const error = new TimeoutError(message)
      reject(error)
      controller.abort(error)
    }, milliseconds)
  })
  try {
    return await Promise.race([typeof work === 'function' ? work(controller.signal) : work, limit])
  } finally {
    clearTimeout(timer)
  }
}
