import { later } from '#/core/later'
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import type { Details, Level, Report, Tags } from './report'
import type { ServiceOptions } from './service'

interface Options extends ServiceOptions {
  readonly isEnabled: boolean
}

let begin: (options: Options) => void
/** What breaks before there is a configuration waits for it. */
const options = new Promise<Options>((resolve) => {
  begin = resolve
})
const tags: Record<string, string> = {}

/** The settings of the reporting service; a configuration that lacks one stops the start. */
function readOptions(): Options {
  const read = <Value>(example: Value, ...path: string[]): Value => {
    const value = Environment.getConfigValue(['sentry', ...path])
    if (typeof value === typeof example) return value as Value
    throw new TypeError(`sentry.${path.join('.')} of the configuration is not a ${typeof example}`)
  }
  return {
    dsn: read('', 'app_dsn'),
    isEnabled: read(true, 'enable'),
    tracesSampleRate: read(0, 'sample_rates', 'trace'),
  }
}

let starting: Promise<typeof import('./service')> | undefined

/** Fetched when the first report comes, or else when the first screen stands. */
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
    logger.warning('A report was lost', failure)
  }
}

/** Tells the developers what went wrong on people's phones. Reporting never fails and disturbs nobody. */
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
  /** Every later report carries the tag. */
  setTag(this: void, name: string, value: string): void {
    tags[name] = value
    starting?.then(
      (service) => service.setTags(tags),
      () => undefined,
    )
  },
  /** A later report tells that this had happened. */
  addBreadcrumb(this: void, category: 'ad.admob', message: string, data: Tags): void {
    void starting?.then((service) => service.addBreadcrumb({ category, message, data, level: 'info' }))
  },
  /** Another screen is in front: later reports tell it, and how long it waits for the backend is measured. */
  showScreen(this: void, name: string): void {
    void starting?.then((service) => service.showScreen(name))
  },
}
