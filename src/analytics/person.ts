import { analytics } from '#/platform/analytics'
import { appSettingProvider } from '#/settings'

import { textValue } from './parameters'

/** The language that the person has chosen; the reports call Japanese "jp". */
export function analyticsLanguage(): string {
  const { language } = appSettingProvider.getState()
  return language === 'ja' ? 'jp' : language
}

/** Tells the reports whose events follow. */
export async function identify(userId: string | null, language = analyticsLanguage()): Promise<void> {
  const service = await analytics()
  await Promise.all([
    service.setUserId(userId),
    service.setUserProperty('is_login', userId === null ? 'N' : 'Y'),
    service.setUserProperty('language', textValue(language)),
  ])
}

/** As `identify`, with everything else that the reports know of a person; nothing of it stays when nobody is here. */
export async function describePerson(userId: string | null, userRole: 'admin' | 'user' | null): Promise<void> {
  await identify(userId)
  const service = await analytics()
  const properties = { user_role: userRole, locale: analyticsLanguage(), is_tester: 'false', app_env: 'production' }
  await Promise.all(
    Object.entries(properties).map(([key, value]) => service.setUserProperty(key, userId === null ? null : value)),
  )
}
