/*
 * Turns a cast vote into the texts and numbers of its analytics event. `voteEvent` first reduces
 * the usage to the currencies really spent, and the joined names, the amount per currency and the
 * total all come from that one list, so they agree. `logVote` spreads the resulting pair into
 * `logEvent`.
 */
import { toDate, type DateTime } from '#/core/date-time'
import type { JsonObject } from '#/core/json'
import type { VoteItemModel, VoteModel } from '#/models/vote'
import type { VoteUsageModel } from '#/models/vote-transaction'
import { WalletCurrency } from '#/models/wallet-summary'

import { candyNames } from './candy-names'
import { logEvent } from './events'

/** The field of a usage, and the event's parameter for it. */
const usageFields = {
  STAR_CANDY: ['starCandy', 'star_candy_usage'],
  BONUS_STAR_CANDY: ['bonusStarCandy', 'star_candy_bonus_usage'],
  COTTON_CANDY: ['cottonCandy', 'cotton_candy_usage'],
} as const satisfies Readonly<Record<WalletCurrency, readonly [keyof VoteUsageModel, string]>>

/**
 * Prefers Korean, then English. Values that are not strings count as blank, and blank ones are
 * skipped, so { ko: ' ', en: 'Duet' } gives 'Duet'.
 */
const textOf = (map: JsonObject | null | undefined): string | undefined =>
  [map?.ko, map?.en].map((text) => (typeof text === 'string' ? text.trim() : '')).find(Boolean)

/**
 * Adds nine hours and then reads the UTC date, which gives the Korean day whatever the device's
 * time zone.
 */
const koreanDay = (time: DateTime | null): string | undefined =>
  time ? new Date(toDate(time).getTime() + 32_400_000).toISOString().slice(0, 10).replaceAll('-', '.') : undefined

/** The parameters of the event "vote". Names are in Korean and dates in Korean time, whatever the user's language. */
export function voteEvent(vote: VoteModel, voteItem: VoteItemModel, usage: VoteUsageModel) {
  const spent = WalletCurrency.values
    .map((currency) => {
      const [field, key] = usageFields[currency]
      return { name: candyNames[currency], key, amount: usage[field] }
    })
    .filter(({ amount }) => amount > 0n)
  const { artist, artistGroup } = voteItem
  const texts = {
    virtual_currency_name: spent.map(({ name }) => name).join('+'),
    vote_id: `vote${String(vote.id).padStart(4, '0')}`,
    vote_name: textOf(vote.title),
    vote_reward: textOf(vote.reward?.[0]?.title),
    vote_start_date: koreanDay(vote.startAt),
    vote_end_date: koreanDay(vote.stopAt),
    vote_artist_name: textOf(artist?.name),
    vote_artist_group: textOf(artistGroup?.name ?? artist?.artistGroup?.name),
  }
  // The amounts are bigints, and `eventParameters` drops whatever is not of type number.
  const amounts = Object.fromEntries(spent.map(({ key, amount }) => [key, Number(amount)]))
  const total = Number(spent.reduce((sum, { amount }) => sum + amount, 0n))
  // A total of 0 becomes undefined, so that `eventParameters` omits it.
  return [texts, { reward_amount: total || undefined, ...amounts }] as const
}

export function logVote(vote: VoteModel, voteItem: VoteItemModel, usage: VoteUsageModel): void {
  void logEvent('vote', ...voteEvent(vote, voteItem, usage))
}
