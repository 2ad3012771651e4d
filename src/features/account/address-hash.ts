import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'

let known: string | null = null

/** The backend's mark for the network address of this phone, asked for until there is one. */
export async function getIpHash(): Promise<string | null> {
  if (known) return known
  try {
    const answer = await invokeFunction('track-country', { body: {} })
    const hash = isJsonObject(answer) ? answer.ip_hash : null
    if (typeof hash === 'string' && hash !== 'unknown') known = hash || null
  } catch (error) {
    logger.warning('The address hash could not be read', error)
  }
  return known
}

/** Lets the backend note from which country the person uses the application. */
export async function trackCountry(source: 'login' | 'token_refresh'): Promise<void> {
  if (currentUserId() === null) return
  try {
    await invokeFunction('track-country', { body: { source } })
  } catch (error) {
    logger.warning('track-country invoke failed: ', error)
  }
}
