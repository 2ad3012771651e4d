import { artistName, getLocaleTextFromJson } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

/** A candidate is an artist or a group. A group has the artist id 0 or no artist. */
export const artistOf = (item: VoteItemModel) => (item.artist && item.artist.id !== 0 ? item.artist : null)

export function candidateNames(item: VoteItemModel): { readonly name: string; readonly group: string } {
  const artist = artistOf(item)
  return {
    name: artistName((artist ?? item.artistGroup)?.name),
    group: getLocaleTextFromJson(artist?.artistGroup?.name),
  }
}

export const candidateImage = (item: VoteItemModel): string => (artistOf(item) ?? item.artistGroup)?.image?.trim() ?? ''

export const totalOf = (item: VoteItemModel): number => item.voteTotal ?? 0

export const sumVoteTotals = (items: readonly VoteItemModel[]): number =>
  items.reduce((sum, item) => sum + totalOf(item), 0)

/** Sorts by total, then by id. */
export const compareVoteItems = (a: VoteItemModel, b: VoteItemModel): number => totalOf(b) - totalOf(a) || a.id - b.id
