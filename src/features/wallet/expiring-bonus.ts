/*
 * Fetches the schedule of expiring bonus candy and turns every failure into a logged and reported
 * `null`, so callers need no `catch`.
 */
import { invokeFunction } from '#/backend'
import { isJsonObject, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { errorReporter } from '#/platform/error-reporter'

/** How much bonus candy expires in which month; `null` when the schedule cannot be had. */
export async function fetchExpiringBonus(): Promise<readonly JsonObject[] | null> {
  try {
    const answer = await invokeFunction('expiring-bonus', { body: {} })
    const decoded: unknown = typeof answer === 'string' ? JSON.parse(answer) : answer
    // The list may come bare or under `data`.
    const months = isJsonObject(decoded) ? decoded.data : decoded
    // Thrown inside the `try`, so a wrong shape also ends as `null`. The entries themselves are
    // not checked.
    if (!Array.isArray(months)) throw new TypeError('Unexpected response format')
    return months as readonly JsonObject[]
  } catch (error) {
    logger.error('The expiring candy could not be read', error)
    void errorReporter.captureException(error)
    return null
  }
}
