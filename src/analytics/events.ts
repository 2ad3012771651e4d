import { logger } from '#/core/logger'
import { analytics } from '#/platform/analytics'

import { eventName, eventParameters, type Numbers, type Texts } from './parameters'

/** Sends an event that may be lost. Never rejects: resolves to false if sending failed. */
export async function logEvent(name: string, texts: Texts, numbers?: Numbers): Promise<boolean> {
  try {
    await (await analytics()).logEvent(eventName(name), eventParameters(texts, numbers))
    return true
  } catch (error) {
    logger.error(`Sending the event "${name}" failed`, error)
    return false
  }
}
