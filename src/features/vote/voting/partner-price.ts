import { queryOptions } from '@tanstack/react-query'

import { invokeFunction } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { DAY, KOREA_OFFSET, type DateTime } from '#/core/date-time'
import { int, record, required } from '#/core/record'
import { userInfoProvider } from '#/features/account'
import type { UserProfilesModel } from '#/models/user-profiles'

export const starCandyPerVote = 30n
export const dailyBonusVoteLimit = 5n

const UsageResponse = record('UsageResponse', { dailyVoteCount: required(int, { key: 'dailyVoteCount' }) })

/** Midnight in Korea, when the daily count of bonus votes restarts. */
export function endOfDay(): DateTime {
  const { micros } = serverNow()
  return { micros: micros + DAY - ((micros + KOREA_OFFSET) % DAY), isUtc: true }
}

/** The number of bonus votes that the user has cast today. */
export const dailyVoteCountProvider = (voteId: number, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['dailyVoteCountProvider', voteId, userId, endOfDay().micros],
    queryFn: async () => {
      const query = { user_id: userId ?? '', vote_id: String(voteId) }
      return UsageResponse.fromJson(await invokeFunction('orza-voting-usage', { query, timeout: 8_000 })).dailyVoteCount
    },
  })

/** The user's candy and daily count, on which the price depends. */
export interface PartnerPurse {
  readonly starCandy: bigint
  readonly bonusStarCandy: bigint
  /** Today's bonus votes. 0 while loading, because the server checks the limit anyway. */
  readonly dailyVoteCount: bigint
}

export const partnerPurse = (profile: UserProfilesModel | null | undefined, dailyVoteCount = 0): PartnerPurse => ({
  starCandy: BigInt(profile?.starCandy ?? 0),
  bonusStarCandy: BigInt(profile?.starCandyBonus ?? 0),
  dailyVoteCount: BigInt(dailyVoteCount),
})

/** From the query cache, without a request. */
export const currentPurse = (voteId: number, userId: string): PartnerPurse =>
  partnerPurse(
    queryClient.getQueryData(userInfoProvider(userId).queryKey),
    queryClient.getQueryData(dailyVoteCountProvider(voteId, userId).queryKey),
  )

const smaller = (a: bigint, b: bigint) => (a < b ? a : b)
const atLeastZero = (value: bigint) => (value > 0n ? value : 0n)

/** The number of votes that can be paid with bonus star candy, one each. */
export const usableBonusVotes = ({ bonusStarCandy, dailyVoteCount }: PartnerPurse): bigint =>
  atLeastZero(smaller(bonusStarCandy, dailyBonusVoteLimit - dailyVoteCount))

export const starCandyVotes = ({ starCandy }: PartnerPurse): bigint => atLeastZero(starCandy) / starCandyPerVote

export const maxPossibleVotes = (purse: PartnerPurse): bigint => usableBonusVotes(purse) + starCandyVotes(purse)

/** Splits the price: bonus star candy is used first. */
export function partnerVoteUsage(amount: bigint, purse: PartnerPurse) {
  const bonusStarCandy = smaller(amount, usableBonusVotes(purse))
  return { starCandy: starCandyPerVote * (amount - bonusStarCandy), bonusStarCandy, cottonCandy: 0n }
}
