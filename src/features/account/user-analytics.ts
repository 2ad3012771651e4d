import { reportAuthEvent } from '#/analytics/sign-in-analytics'
import { setAnalyticsUserProperties } from '#/analytics/user'
import { queryClient } from '#/backend'
import { currentUserId, onUserChange, onSessionChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { appSettingProvider } from '#/settings'

import { userInfoProvider } from './user-info'

/** Sets the user id and properties of all later events. Never rejects. */
async function updateUserProperties(): Promise<void> {
  const userId = currentUserId()
  try {
    const profile = userId === null ? null : await queryClient.fetchQuery(userInfoProvider(userId)).catch(() => null)
    // Another user may have signed in while the profile was loading.
    if (userId === currentUserId())
      await setAnalyticsUserProperties(userId, profile && (profile.isAdmin ? 'admin' : 'user'))
  } catch (error) {
    logger.error('Setting the analytics user failed', error)
  }
}

/** Reports each sign-in, and keeps the analytics user and language up to date. */
export function startUserAnalytics(): void {
  onSessionChange((session) => {
    if (!session) return
    const { id: userId, created_at: createdAt, last_sign_in_at: lastSignInAt, app_metadata } = session.user
    void reportAuthEvent({ userId, createdAt, lastSignInAt, provider: app_metadata.provider })
  })
  void updateUserProperties()
  onUserChange(() => void updateUserProperties())
  appSettingProvider.subscribe(({ language }, { language: old }) => {
    if (language !== old) void updateUserProperties()
  })
}
