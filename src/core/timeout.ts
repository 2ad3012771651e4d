export class TimeoutError extends Error {
  override readonly name = 'TimeoutError'
}

/**
 * Rejects with a `TimeoutError` if the work takes too long. Work passed as a function is aborted by its signal. A
 * promise goes on, because others may be waiting for it too.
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
