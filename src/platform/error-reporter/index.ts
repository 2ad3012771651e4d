import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import type { Details, Level, Report } from './report'

export type { Details, Level, Report } from './report'

const mostReports = 100

/** What would have been sent, the latest last: no reporting service is connected yet. */
export const sentReports: Report[] = []

const tags: Record<string, string> = {}
let isEnabled = false

/** The settings of the reporting service; a configuration that lacks one stops the start. */
function readOptions() {
  const read = (type: string, ...path: string[]) => {
    const value = Environment.getConfigValue(['sentry', ...path])
    if (typeof value !== type) throw new TypeError(`sentry.${path.join('.')} of the configuration is not a ${type}`)
    return value
  }
  return {
    dsn: read('string', 'app_dsn'),
    isEnabled: read('boolean', 'enable') === true,
    tracesSampleRate: read('number', 'sample_rates', 'trace'),
    profilesSampleRate: read('number', 'sample_rates', 'profile'),
  }
}

async function send(level: Level, content: Omit<Report, 'id' | 'level'>, error?: unknown): Promise<void> {
  try {
    // Nobody waits for a report, so what makes it is fetched when the first one comes.
    const { describeException, isWorthSending } = await import('./filter')
    const exception = error === undefined ? undefined : describeException(error)
    const id = crypto.randomUUID().replaceAll('-', '')
    const report: Report = { ...content, id, level, tags: { ...tags, ...content.tags }, exception }
    if (!isWorthSending(report, isEnabled)) return
    sentReports.push(report)
    if (sentReports.length > mostReports) sentReports.shift()
  } catch (failure) {
    logger.warning('A report was lost', failure)
  }
}

/** Tells the developers what went wrong on people's phones. Reporting never fails and disturbs nobody. */
export const errorReporter = {
  start(this: void): void {
    isEnabled = readOptions().isEnabled
    logger.info(`Error reports are ${isEnabled ? 'on' : 'off'}`)
  },
  captureException: (error: unknown, details: Details = {}): Promise<void> => send('error', details, error ?? 'null'),
  captureMessage: (message: string, level: Level = 'info', details: Details = {}): Promise<void> =>
    send(level, { ...details, message }),
  /** Every later report carries the tag. */
  setTag(this: void, name: string, value: string): void {
    tags[name] = value
  },
}
