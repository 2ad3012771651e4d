/** Runs one thing at a time. Whoever asks meanwhile, such as a second tap, gets `false` and starts nothing. */
export function ignoreWhileRunning() {
  let isRunning = false
  return async <Answer>(run: () => Promise<Answer>): Promise<Answer | false> => {
    if (isRunning) return false
    isRunning = true
    try {
      return await run()
    } finally {
      isRunning = false
    }
  }
}
