import { queryOptions } from '@tanstack/react-query'

import { invokeFunction } from '#/backend'
import { languageOf } from '#/l10n'
import type { GoonghapModel, LocalizedGoonghap } from '#/models/goonghap'

import { reloadReading } from '../readings'

/** Whoever has waited so long may read it in another language. */
const timeLimit = 30_000

/** Only Chinese is written in two ways. */
const resultLanguageKey = (locale: string): string =>
  /^zh_(CN|TW)$/.test(locale) ? locale.replace('_', '-') : languageOf(locale)

type Results = Pick<GoonghapModel, 'localizedResults'>

export const resultIn = ({ localizedResults }: Results, locale: string): LocalizedGoonghap | undefined =>
  localizedResults?.[resultLanguageKey(locale)]

/** In the person's language, else in one of those that there are. */
export function anyResult(reading: Results, locale: string): LocalizedGoonghap | undefined {
  const results = reading.localizedResults ?? {}
  return (
    resultIn(reading, locale) ?? results[languageOf(locale)] ?? results.en ?? results.ko ?? Object.values(results)[0]
  )
}

/** Has a result translated that the person cannot read yet: once a visit, and again when they ask for it. */
export const translationProvider = ({ id, userId }: GoonghapModel, locale: string) =>
  queryOptions({
    queryKey: ['translationProvider', userId, id, locale],
    async queryFn() {
      const body = { goonghap_id: id, language: resultLanguageKey(locale) }
      await invokeFunction('goonghap-i18n', { body, timeout: timeLimit })
      return reloadReading(id)
    },
  })
