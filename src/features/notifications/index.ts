/*
 * Re-exports the entry points of the notifications, and loads the popup code only when the popups
 * are requested.
 */
import { logger } from '#/core/logger'

export { handlePushTaps, launchPush, pushEnabledProvider, setPushEnabled } from './push/pushes'
export { TopRightNotifications } from './TopRightNotifications'

/** Shows the operators' popups. Never rejects. */
export async function showPopups(): Promise<void> {
  try {
    // The import is inside the try, so a module that fails to load is logged too.
    await (await import('./popups/popups')).showPopups()
  } catch (error) {
    logger.error('Showing the popups failed', error)
  }
}
