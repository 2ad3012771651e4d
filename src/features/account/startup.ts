import { queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { later } from '#/core/later'
import { logger } from '#/core/logger'

import { askForAgreement, showWithdrawnDialog } from './guards'
import { userInfoProvider } from './user-info'

// Account checks at the start. Their code is loaded on demand, to keep it out of the initial bundle.

/** Deferred until after the first screen. */
export const launchSessionTracking = (): void => later(async () => (await import('./session-tracking')).trackSessions())

export const findDeviceBan = async (): Promise<boolean> => (await import('./device/device-checks')).findDeviceBan()

/** Signs out a withdrawn user, and asks one who has not accepted the terms to do so. Never rejects. */
export async function checkAccountStatus(): Promise<void> {
  if (currentUserId() === null) return
  try {
    const profile = await queryClient.fetchQuery(userInfoProvider())
    if (profile?.deletedAt) await showWithdrawnDialog()
    else if (!profile?.userAgreement) await askForAgreement()
  } catch (error) {
    logger.warning('Checking the account status failed', error)
  }
}
