import { findMatchingName, matchesSearchQuery } from '#/core/text-search'

import { artistName, getLocaleTextFromJson } from './language-maps'
import { currentLocale } from './texts'

type Name = Parameters<typeof getLocaleTextFromJson>[0]

const found = (own: string, name: Name, query: string) =>
  matchesSearchQuery(own, query) ? own : (findMatchingName(name, query) ?? own)

/** The name as the person reads it, unless the query is found in another of its languages alone. */
export const findMatchingLocalizedName = (name: Name, query: string, locale = currentLocale()) =>
  found(getLocaleTextFromJson(name, locale), name, query)

/** The same for an artist, who always has a name. */
export const findMatchingArtistName = (name: Name, query: string, locale = currentLocale()) =>
  found(artistName(name, locale), name, query)
