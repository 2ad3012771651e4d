/** Guards an operation against a second tap: a call while one is running starts nothing and resolves to `false`. */
export function ignoreWhileRunning() {
  let isRunning = false
  return async <Result>(run: () => Promise<Result>): Promise<Result | false> => {
    if (isRunning) return false
    isRunning = true
    try {
      return await run()
    } finally {
      isRunning = false
    }
  }
}
