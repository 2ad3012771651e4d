/*
 * Searches a candidate by artist, the artist's group and its own group, leaving out an artist with
 * id 0.
 */
import { isFoundIn } from '#/core/text-search'
import type { VoteItemModel } from '#/models/vote'

import { artistOf } from './candidate'

export function matchesVoteItemQuery(item: VoteItemModel, query: string): boolean {
  const artist = artistOf(item)
  return isFoundIn([artist?.name, artist?.artistGroup?.name, item.artistGroup?.name], query)
}
