import { toDate, type DateTime } from '#/core/date-time'
import type { JsonObject } from '#/core/json'
import type { VoteItemModel, VoteModel } from '#/models/vote'
import type { VoteUsageModel } from '#/models/vote-transaction'

import { candyNames } from './candy-names'
import { logEvent } from './events'

const currencies = [
  ['starCandy', candyNames.STAR_CANDY, 'star_candy_usage'],
  ['bonusStarCandy', candyNames.BONUS_STAR_CANDY, 'star_candy_bonus_usage'],
  ['cottonCandy', candyNames.COTTON_CANDY, 'cotton_candy_usage'],
] as const

const textOf = (map: JsonObject | null | undefined): string | undefined =>
  [map?.ko, map?.en].map((text) => (typeof text === 'string' ? text.trim() : '')).find(Boolean)

const koreanDay = (time: DateTime | null): string | undefined =>
  time ? new Date(toDate(time).getTime() + 32_400_000).toISOString().slice(0, 10).replaceAll('-', '.') : undefined

/** The parameters of the event "vote". Names are in Korean and dates in Korean time, whatever the user's language. */
export function voteEvent(vote: VoteModel, voteItem: VoteItemModel, usage: VoteUsageModel) {
  const spent = currencies.filter(([currency]) => usage[currency] > 0n)
  const { artist, artistGroup } = voteItem
  const texts = {
    virtual_currency_name: spent.map(([, name]) => name).join('+'),
    vote_id: `vote${String(vote.id).padStart(4, '0')}`,
    vote_name: textOf(vote.title),
    vote_reward: textOf(vote.reward?.[0]?.title),
    vote_start_date: koreanDay(vote.startAt),
    vote_end_date: koreanDay(vote.stopAt),
    vote_artist_name: textOf(artist?.name),
    vote_artist_group: textOf(artistGroup?.name ?? artist?.artistGroup?.name),
  }
  const amounts = Object.fromEntries(spent.map(([currency, , key]) => [key, Number(usage[currency])]))
  const total = Number(spent.reduce((sum, [currency]) => sum + usage[currency], 0n))
  return [texts, { reward_amount: total || undefined, ...amounts }] as const
}

export function logVote(vote: VoteModel, voteItem: VoteItemModel, usage: VoteUsageModel): void {
  void logEvent('vote', ...voteEvent(vote, voteItem, usage))
}
