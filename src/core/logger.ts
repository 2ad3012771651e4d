type Level = 'debug' | 'info' | 'warning' | 'error'

const print =
  (level: Level) =>
  (message: string, error?: unknown): void => {
    if (!import.meta.env.DEV) return
    const method = level === 'warning' ? 'warn' : level
    if (error === undefined) console[method](message)
    else console[method](message, error)
  }

/** Logs to the console in development. A release build prints nothing. */
export const logger = {
  debug: print('debug'),
  info: print('info'),
  warning: print('warning'),
  error: print('error'),
}
