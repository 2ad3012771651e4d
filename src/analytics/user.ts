import { analytics } from '#/platform/analytics'
import { appSettingProvider } from '#/settings'

import { textValue } from './parameters'

const chosenLanguage = () => appSettingProvider.getState().language

/** The language that the person has chosen, as the reports count it: they call Japanese "jp". */
export const analyticsLanguage = () => (chosenLanguage() === 'ja' ? 'jp' : chosenLanguage())

/** Tells the reports whose events follow. */
export async function setAnalyticsUser(userId: string | null, language = analyticsLanguage()): Promise<void> {
  const service = await analytics()
  await Promise.all([
    service.setUserId(userId),
    service.setUserProperty('is_login', userId === null ? 'N' : 'Y'),
    service.setUserProperty('language', textValue(language)),
  ])
}

/** As `setAnalyticsUser`, with everything else that the reports know of a person; nothing of it stays when nobody is here. */
export async function setAnalyticsUserProperties(
  userId: string | null,
  userRole: 'admin' | 'user' | null,
): Promise<void> {
  await setAnalyticsUser(userId)
  const service = await analytics()
  const properties = { user_role: userRole, locale: chosenLanguage(), is_tester: 'false', app_env: 'production' }
  await Promise.all(
    Object.entries(properties).map(([key, value]) => service.setUserProperty(key, userId === null ? null : value)),
  )
}
