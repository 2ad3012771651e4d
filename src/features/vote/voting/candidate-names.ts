import { getLocaleTextFromJson } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

import { artistOf } from '../detail/ranking'

/** What a candidate is called, and the group that an artist belongs to. */
export function candidateNames(voteItem: VoteItemModel): { readonly name: string; readonly group: string } {
  const artist = artistOf(voteItem)
  return {
    name: getLocaleTextFromJson((artist ?? voteItem.artistGroup)?.name),
    group: getLocaleTextFromJson(artist?.artistGroup?.name),
  }
}
