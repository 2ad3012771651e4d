import { reportAuthEvent } from '#/analytics/sign-in-analytics'
import { setAnalyticsUserProperties } from '#/analytics/user'
import { queryClient } from '#/backend'
import { currentUserId, onUserChange, onSessionChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { appSettingProvider } from '#/settings'

import { userInfoProvider } from './user-info'

/** Tells the reports who is here, as far as that is known. */
async function describeWhoIsHere(): Promise<void> {
  const userId = currentUserId()
  try {
    const profile = userId === null ? null : await queryClient.fetchQuery(userInfoProvider(userId)).catch(() => null)
    // Somebody else may have come while the profile was on its way.
    if (userId === currentUserId())
      await setAnalyticsUserProperties(userId, profile && (profile.isAdmin ? 'admin' : 'user'))
  } catch (error) {
    logger.error('The reports do not know who is here', error)
  }
}

/** From now on the reports hear of every sign-in, and know whose events follow and in which language. */
export function startUserAnalytics(): void {
  onSessionChange((session) => {
    if (!session) return
    const { id: userId, created_at: createdAt, last_sign_in_at: lastSignInAt, app_metadata } = session.user
    void reportAuthEvent({ userId, createdAt, lastSignInAt, provider: app_metadata.provider })
  })
  void describeWhoIsHere()
  onUserChange(() => void describeWhoIsHere())
  appSettingProvider.subscribe(({ language }, { language: old }) => {
    if (language !== old) void describeWhoIsHere()
  })
}
