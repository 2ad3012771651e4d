import { currentLocale } from '#/l10n'
import { analytics } from '#/platform/analytics'

import { textValue } from './parameters'

/** The reports call Japanese "jp". */
export function normalizeAnalyticsLanguage(language: string): string {
  const trimmed = language.trim()
  return trimmed.toLowerCase() === 'ja' ? 'jp' : trimmed
}

/** Tells the reports whose events follow, and in which language the person reads. */
export async function identify(userId: string | null, language = normalizeAnalyticsLanguage(currentLocale())) {
  const service = await analytics()
  await Promise.all([
    service.setUserId(userId),
    service.setUserProperty('is_login', userId === null ? 'N' : 'Y'),
    service.setUserProperty('language', textValue(language)),
  ])
}
