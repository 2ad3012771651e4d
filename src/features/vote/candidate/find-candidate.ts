import { findMatchingName } from '#/core/text-search'
import type { VoteItemModel } from '#/models/vote'

import { artistOf } from './candidate'

/** Finds candidates by the Korean or the English name of the artist or the group. */
export function matchesVoteItemQuery(item: VoteItemModel, query: string): boolean {
  const artist = artistOf(item)
  const names = [artist?.name, artist?.artistGroup?.name, item.artistGroup?.name]
  return names.some((name) => findMatchingName(name, query, ['ko', 'en']) !== undefined)
}
