import { logger } from '#/core/logger'
import { analytics } from '#/platform/analytics'

import { eventName, eventParameters, type Numbers, type Texts } from './parameters'

/** Reports what may be lost without harm. It never fails; answers whether the event was taken. */
export async function logEvent(name: string, texts: Texts, numbers?: Numbers): Promise<boolean> {
  try {
    await (await analytics()).logEvent(eventName(name), eventParameters(texts, numbers))
    return true
  } catch (error) {
    logger.error(`The event "${name}" was not reported`, error)
    return false
  }
}
