import { queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { later } from '#/core/later'
import { logger } from '#/core/logger'

import { askForAgreement, showWithdrawnDialog } from './guards'
import { userInfoProvider } from './user-info'

// What the start of the application asks of the account. The code for it does not weigh on the first screen.

/** From now on backend and reports hear of the phone and who uses it; nobody waits for that. */
export const launchSessionTracking = (): void => later(async () => (await import('./session-tracking')).trackSessions())

/** Whether this phone is shut out; only phones ask. */
export const findDeviceBan = async (): Promise<boolean> => (await import('./device/device-checks')).findDeviceBan()

/** Whoever stayed signed in goes on where they stood, be it with the texts that they have not accepted yet. */
export async function checkAccountStatus(): Promise<void> {
  if (currentUserId() === null) return
  try {
    const profile = await queryClient.fetchQuery(userInfoProvider())
    if (profile?.deletedAt) await showWithdrawnDialog()
    else if (!profile?.userAgreement) await askForAgreement()
  } catch (error) {
    logger.warning('It is not known yet whether the person has accepted the terms', error)
  }
}
