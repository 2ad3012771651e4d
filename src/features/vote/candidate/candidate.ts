import { artistName, getLocaleTextFromJson } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

/** Who a candidate is: an artist, or a whole group, whose candidate has the artist 0 or none. */
export const artistOf = (item: VoteItemModel) => (item.artist && item.artist.id !== 0 ? item.artist : null)

/** What a candidate is called, and the group that an artist belongs to. */
export function candidateNames(item: VoteItemModel): { readonly name: string; readonly group: string } {
  const artist = artistOf(item)
  return {
    name: artistName((artist ?? item.artistGroup)?.name),
    group: getLocaleTextFromJson(artist?.artistGroup?.name),
  }
}

/** The address of a candidate's picture; empty without one. */
export const candidateImage = (item: VoteItemModel): string => (artistOf(item) ?? item.artistGroup)?.image?.trim() ?? ''

/** A missing total counts as none. */
export const totalOf = (item: VoteItemModel): number => item.voteTotal ?? 0

export const sumVoteTotals = (items: readonly VoteItemModel[]): number =>
  items.reduce((sum, item) => sum + totalOf(item), 0)

/** The order of a ranking: the larger total first, then the smaller id. */
export const compareVoteItems = (a: VoteItemModel, b: VoteItemModel): number => totalOf(b) - totalOf(a) || a.id - b.id
