import { queryOptions } from '@tanstack/react-query'

import { invokeFunction } from '#/backend'
import { languageOf } from '#/l10n'
import type { GoonghapModel, LocalizedGoonghap } from '#/models/goonghap'

import { reloadReading } from '../readings'

/** In milliseconds. After that the page offers the other languages. */
const TIMEOUT = 30_000

/** The key in `localizedResults`. Only Chinese has two variants. */
const resultLanguageKey = (locale: string): string =>
  /^zh_(CN|TW)$/.test(locale) ? locale.replace('_', '-') : languageOf(locale)

type Results = Pick<GoonghapModel, 'localizedResults'>

export const resultIn = ({ localizedResults }: Results, locale: string): LocalizedGoonghap | undefined =>
  localizedResults?.[resultLanguageKey(locale)]

/** Returns the result in the app's language, else in English, in Korean or in any other language. */
export function anyResult(reading: Results, locale: string): LocalizedGoonghap | undefined {
  const results = reading.localizedResults ?? {}
  return (
    resultIn(reading, locale) ?? results[languageOf(locale)] ?? results.en ?? results.ko ?? Object.values(results)[0]
  )
}

/** Requests a translation and reloads the reading. Runs once per visit of the page, and again when the user retries. */
export const translationProvider = ({ id, userId }: GoonghapModel, locale: string) =>
  queryOptions({
    queryKey: ['translationProvider', userId, id, locale],
    async queryFn() {
      const body = { goonghap_id: id, language: resultLanguageKey(locale) }
      await invokeFunction('goonghap-i18n', { body, timeout: TIMEOUT })
      return reloadReading(id)
    },
  })
