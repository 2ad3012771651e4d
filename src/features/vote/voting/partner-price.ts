import { queryOptions } from '@tanstack/react-query'

import { invokeFunction } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { DAY, KOREA_OFFSET, type DateTime } from '#/core/date-time'
import { int, record, required } from '#/core/record'
import { userInfoProvider } from '#/features/account'
import type { UserProfilesModel } from '#/models/user-profiles'

const starCandyPerVote = 30n
export const dailyBonusVoteLimit = 5n

const UsageAnswer = record('UsageAnswer', { dailyVoteCount: required(int, { key: 'dailyVoteCount' }) })

/** When the day ends in Korea, and with it the count of bonus votes. */
export function endOfDay(): DateTime {
  const { micros } = serverNow()
  return { micros: micros + DAY - ((micros + KOREA_OFFSET) % DAY), isUtc: true }
}

/** How many bonus votes the person has cast today in a vote of the partner. */
export const dailyVoteCountProvider = (voteId: number, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['dailyVoteCountProvider', voteId, userId, endOfDay().micros],
    queryFn: async () => {
      const query = { user_id: userId ?? '', vote_id: String(voteId) }
      return UsageAnswer.fromJson(await invokeFunction('orza-voting-usage', { query, timeout: 8_000 })).dailyVoteCount
    },
  })

/** What the price of a partner's vote depends on. */
export interface PartnerPurse {
  readonly starCandy: bigint
  readonly bonusStarCandy: bigint
  /** Bonus votes of today; none while they are not known: the server counts them in any case. */
  readonly dailyVoteCount: bigint
}

export const partnerPurse = (profile: UserProfilesModel | null | undefined, dailyVoteCount = 0): PartnerPurse => ({
  starCandy: BigInt(profile?.starCandy ?? 0),
  bonusStarCandy: BigInt(profile?.starCandyBonus ?? 0),
  dailyVoteCount: BigInt(dailyVoteCount),
})

/** As far as this phone knows it now. */
export const currentPurse = (voteId: number, userId: string): PartnerPurse =>
  partnerPurse(
    queryClient.getQueryData(userInfoProvider(userId).queryKey),
    queryClient.getQueryData(dailyVoteCountProvider(voteId, userId).queryKey),
  )

const smaller = (a: bigint, b: bigint) => (a < b ? a : b)
const atLeastNone = (value: bigint) => (value > 0n ? value : 0n)

/** The votes that cost one bonus star candy each. */
export const usableBonusVotes = ({ bonusStarCandy, dailyVoteCount }: PartnerPurse): bigint =>
  atLeastNone(smaller(bonusStarCandy, dailyBonusVoteLimit - dailyVoteCount))

export const starCandyVotes = ({ starCandy }: PartnerPurse): bigint => atLeastNone(starCandy) / starCandyPerVote

export const maxPossibleVotes = (purse: PartnerPurse): bigint => usableBonusVotes(purse) + starCandyVotes(purse)

/** Bonus votes go first. */
export function partnerVoteUsage(amount: bigint, purse: PartnerPurse) {
  const bonusStarCandy = smaller(amount, usableBonusVotes(purse))
  return { starCandy: starCandyPerVote * (amount - bonusStarCandy), bonusStarCandy, cottonCandy: 0n }
}
