import { logger } from '#/core/logger'
import { errorReporter } from '#/platform/error-reporter'

import { publicQuery } from './calls'
import { readEach } from './read-each'

/** Switches and lists that change without a new build. Every read asks the backend. */
export const ConfigService = {
  /** The texts of the settings that exist; none when they cannot be read, so each caller has defaults of its own. */
  async getConfigs(this: void, keys: readonly string[]): Promise<Readonly<Record<string, string>>> {
    try {
      const rows = await publicQuery<{ key: string; value: string }[]>((db) =>
        db.from('config').select('key,value').in('key', keys).not('value', 'is', null),
      )
      return Object.fromEntries(readEach(rows, ({ key, value }) => [key, value]))
    } catch (error) {
      logger.error(`Error fetching config: ${keys.join(', ')}`, error)
      void errorReporter.captureException(error)
      return {}
    }
  },
  getConfig: async (key: string): Promise<string | null> => (await ConfigService.getConfigs([key]))[key] ?? null,
}
