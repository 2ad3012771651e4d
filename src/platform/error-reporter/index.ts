import { later } from '#/core/later'
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import type { Details, Level, Report, Tags } from './report'
import type { ServiceOptions } from './service'

interface Options extends ServiceOptions {
  readonly isEnabled: boolean
}

let begin: (options: Options) => void
/** Errors that occur before the configuration is loaded wait for it. */
const options = new Promise<Options>((resolve) => {
  begin = resolve
})
const tags: Record<string, string> = {}

/** Throws if a setting is missing, which stops the start of the app. */
function readOptions(): Options {
  const read = <Value>(example: Value, ...path: string[]): Value => {
    const value = Environment.getConfigValue(['sentry', ...path])
    if (typeof value === typeof example) return value as Value
    throw new TypeError(`sentry.${path.join('.')} in the configuration is not a ${typeof example}`)
  }
  return {
    dsn: read('', 'app_dsn'),
    isEnabled: read(true, 'enable'),
    tracesSampleRate: read(0, 'sample_rates', 'trace'),
  }
}

let starting: Promise<typeof import('./service')> | undefined

/** Runs with the first report, or else after the first screen has loaded. */
async function startService() {
  const service = await import('./service')
  await service.start(await options)
  service.setTags(tags)
  return service
}

async function send(report: Report): Promise<void> {
  try {
    const { isEnabled } = await options
    if (!isEnabled) return
    if ('error' in report) {
      const { describeException, isWorthSending } = await import('./filter')
      const id = crypto.randomUUID().replaceAll('-', '')
      if (!isWorthSending(describeException(report.error), true, id)) return
    }
    const service = await (starting ??= startService())
    service.send(report)
  } catch (failure) {
    starting = undefined
    logger.warning('Sending an error report failed', failure)
  }
}

/** Reports errors on the users' phones to the developers. Reporting never rejects. */
export const errorReporter = {
  start(this: void): void {
    const read = readOptions()
    logger.info(`Error reports are ${read.isEnabled ? 'on' : 'off'}`)
    begin(read)
    if (read.isEnabled) later(() => (starting ??= startService()))
  },
  captureException: (error: unknown, details?: Details): Promise<void> => send({ ...details, level: 'error', error }),
  captureMessage: (message: string, level: Level = 'info', details?: Details): Promise<void> =>
    send({ ...details, level, message }),
  /** Adds the tag to all later reports. */
  setTag(this: void, name: string, value: string): void {
    tags[name] = value
    starting?.then(
      (service) => service.setTags(tags),
      () => undefined,
    )
  },
  /** Adds an event to the history in later reports. */
  addBreadcrumb(this: void, category: 'ad.admob', message: string, data: Tags): void {
    void starting?.then((service) => service.addBreadcrumb({ category, message, data, level: 'info' }))
  },
  /** Call it when a screen opens: adds a breadcrumb, and measures how long the screen waits for the backend. */
  showScreen(this: void, name: string): void {
    void starting?.then((service) => service.showScreen(name))
  },
}
