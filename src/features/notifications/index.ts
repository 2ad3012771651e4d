import { logger } from '#/core/logger'

export { handlePushTaps, launchPush, pushEnabledProvider, setPushEnabled } from './push/pushes'
export { TopRightNotifications } from './TopRightNotifications'

/** What the operators want everybody to see at the start. */
export async function showPopups(): Promise<void> {
  try {
    await (await import('./popups/popups')).showPopups()
  } catch (error) {
    logger.error('The popups are not shown', error)
  }
}
