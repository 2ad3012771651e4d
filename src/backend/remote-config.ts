import { logger } from '#/core/logger'
import { errorReporter } from '#/platform/error-reporter'

import { query } from './calls'

/** Switches and lists that change without a new build. Every read asks the backend. */
export const ConfigService = {
  /** The setting's text; `null` when there is none or it cannot be read, so each caller has a default of its own. */
  async getConfig(this: void, key: string): Promise<string | null> {
    try {
      const row = await query((db) => db.from('config').select('value').eq('key', key).maybeSingle())
      const value: unknown = row?.value ?? null
      if (value !== null && typeof value !== 'string') throw new TypeError(`The setting ${key} is not a text`)
      return value
    } catch (error) {
      logger.error(`Error fetching config: ${key}`, error)
      void errorReporter.captureException(error)
      return null
    }
  },
}
