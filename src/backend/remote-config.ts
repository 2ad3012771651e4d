import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { errorReporter } from '#/platform/error-reporter'

import { parseRows } from './parse-rows'
import { publicQuery } from './postgrest'

async function fetchConfigs(keys: readonly string[], signal: AbortSignal): Promise<Readonly<Record<string, string>>> {
  const rows = await publicQuery<{ key: string; value: string }[]>((db) =>
    db.from('config').select('key,value').in('key', keys).not('value', 'is', null).abortSignal(signal),
  )
  return Object.fromEntries(parseRows(rows, ({ key, value }) => [key, value]))
}

/** Settings that operators change without a release. Never cached: each call fetches them. */
export const ConfigService = {
  /** Never rejects: after a failure or 5 s it resolves to an empty object, so callers need defaults. */
  async getConfigs(this: void, keys: readonly string[]): Promise<Readonly<Record<string, string>>> {
    try {
      return await withTimeout(
        5_000,
        (signal) => fetchConfigs(keys, signal),
        'Fetching the remote configuration timed out',
      )
    } catch (error) {
      logger.error(`Error fetching config: ${keys.join(', ')}`, error)
      void errorReporter.captureException(error)
      return {}
    }
  },
  getConfig: async (key: string): Promise<string | null> => (await ConfigService.getConfigs([key]))[key] ?? null,
}
