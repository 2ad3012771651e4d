import { invokeFunction } from '#/backend'
import { logger } from '#/core/logger'
import type { GoonghapModel, LocalizedGoonghap } from '#/models/goonghap'

import { reloadReading } from '../readings'

/** Only Chinese is written in two ways. */
const resultLanguageKey = (locale: string): string =>
  /^zh_(CN|TW)$/.test(locale) ? locale.replace('_', '-') : locale.replace(/_.*/, '')

export const resultIn = ({ localizedResults }: GoonghapModel, locale: string): LocalizedGoonghap | undefined =>
  localizedResults?.[resultLanguageKey(locale)] ?? localizedResults?.[locale.replace(/_.*/, '')]

const asked = new Set<string>()

/** Has a result translated that the person cannot read yet: once a visit, so that a failure does not ask for ever. */
export async function requestMissingLanguage(id: string, locale: string): Promise<void> {
  const language = resultLanguageKey(locale)
  if (asked.has(`${id} ${language}`)) return
  asked.add(`${id} ${language}`)
  try {
    await invokeFunction('goonghap-i18n', { body: { goonghap_id: id, language } })
    await reloadReading(id)
  } catch (error) {
    logger.error(`The reading did not come in ${language}`, error)
  }
}
