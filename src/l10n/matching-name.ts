import { findMatchingName, matchesSearchQuery } from '#/core/text-search'

import { artistName, getLocaleTextFromJson } from './language-maps'
import { currentLocale } from './texts'

type Name = Parameters<typeof getLocaleTextFromJson>[0]

const pickMatch = (localized: string, name: Name, query: string) =>
  matchesSearchQuery(localized, query) ? localized : (findMatchingName(name, query) ?? localized)

/** Returns the name in the current language, or in another one if only that matches the query. */
export const findMatchingLocalizedName = (name: Name, query: string, locale = currentLocale()) =>
  pickMatch(getLocaleTextFromJson(name, locale), name, query)

/** Like `findMatchingLocalizedName`, but never returns an empty name. */
export const findMatchingArtistName = (name: Name, query: string, locale = currentLocale()) =>
  pickMatch(artistName(name, locale), name, query)
