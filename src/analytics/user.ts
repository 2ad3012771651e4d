import { analytics } from '#/platform/analytics'
import { appSettingProvider } from '#/settings'

import { textValue } from './parameters'

const appLanguage = () => appSettingProvider.getState().language

/** The language of the app. In analytics Japanese is "jp". */
export const analyticsLanguage = () => (appLanguage() === 'ja' ? 'jp' : appLanguage())

/** Sets the user of all following events. */
export async function setAnalyticsUser(userId: string | null, language = analyticsLanguage()): Promise<void> {
  const service = await analytics()
  await Promise.all([
    service.setUserId(userId),
    service.setUserProperty('is_login', userId === null ? 'N' : 'Y'),
    service.setUserProperty('language', textValue(language)),
  ])
}

/** Like `setAnalyticsUser`, with all other user properties. If `userId` is null, they are deleted. */
export async function setAnalyticsUserProperties(
  userId: string | null,
  userRole: 'admin' | 'user' | null,
): Promise<void> {
  await setAnalyticsUser(userId)
  const service = await analytics()
  const properties = { user_role: userRole, locale: appLanguage(), is_tester: 'false', app_env: 'production' }
  await Promise.all(
    Object.entries(properties).map(([key, value]) => service.setUserProperty(key, userId === null ? null : value)),
  )
}
