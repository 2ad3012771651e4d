import type { JsonObject } from '#/core/json'
import { matchesSearchQuery } from '#/core/text-search'
import type { VoteItemModel } from '#/models/vote'

import { artistOf } from './candidate'

const textIn = (name: JsonObject, language: string) => (typeof name[language] === 'string' ? name[language] : '')

/** The name in which a query is found: the Korean one by parts or initials, the English one by parts. */
export function findMatchingName(name: JsonObject, query: string): string | undefined {
  const korean = textIn(name, 'ko')
  if (matchesSearchQuery(korean, query)) return korean
  const english = textIn(name, 'en')
  return english.toLowerCase().includes(query.toLowerCase()) && english !== '' ? english : undefined
}

export function matchesVoteItemQuery(item: VoteItemModel, query: string): boolean {
  const artist = artistOf(item)
  const names = [artist?.name, artist?.artistGroup?.name, item.artistGroup?.name]
  return names.some((name) => name && findMatchingName(name, query) !== undefined)
}
