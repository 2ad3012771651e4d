import { findMatchingName } from '#/core/text-search'

import { artistName, getLocaleTextFromJson } from './language-maps'
import { currentLocale } from './texts'

type Name = Parameters<typeof getLocaleTextFromJson>[0]

const find = (name: Name, query: string) => findMatchingName(name, query, ['ko', 'en', 'ja', 'zh_CN', 'zh-TW'])

/** The name in the language in which a query is found in it, else as the person reads it. */
export const findMatchingLocalizedName = (name: Name, query: string, locale = currentLocale()) =>
  find(name, query) ?? getLocaleTextFromJson(name, locale)

/** The same for an artist, who always has a name. */
export const findMatchingArtistName = (name: Name, query: string, locale = currentLocale()) =>
  find(name, query) ?? artistName(name, locale)
