import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'

/** The backend stores the country of the request's IP address. Never rejects. */
export async function trackCountry(source: 'login' | 'token_refresh'): Promise<void> {
  if (currentUserId() === null) return
  try {
    await invokeFunction('track-country', { body: { source } })
  } catch (error) {
    logger.warning('track-country invoke failed: ', error)
  }
}
