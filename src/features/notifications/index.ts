import { logger } from '#/core/logger'
import { hasPush, pushService } from '#/platform/push'

export { TopRightNotifications } from './TopRightNotifications'

let isLaunched = false

/** From now on pushes arrive, and a tap on one finds its page; also the tap that has started the application. */
export function launchPush(): void {
  if (isLaunched || !hasPush()) return
  isLaunched = true
  Promise.all([import('./push/registration'), pushService()])
    .then(([{ startPush }, service]) => startPush(service))
    .catch((error: unknown) => logger.error('No pushes arrive', error))
}

/** What the operators want everybody to see at the start. */
export async function showPopups(): Promise<void> {
  try {
    await (await import('./popups/popups')).showPopups()
  } catch (error) {
    logger.error('The popups are not shown', error)
  }
}
