import { nestedRows } from '#/backend/parse-rows'
import { bool, dateTime, int, json, nullable, record, text, type RecordOf } from '#/core/record'
import { ArtistGroupModel, ArtistModel } from '#/models/artist'
import { RewardModel } from '#/models/reward'

/** The portal to which a vote belongs. Each has its own tables. */
export type VotePortal = 'vote' | 'pic'

/** The filter of a list of votes. "debug" lists all votes, for admins only. */
export type VoteStatus = 'active' | 'upcoming' | 'end' | 'activeAndUpcoming' | 'debug'

/** A candidate: an artist or a group. */
export const VoteItemModel = record('VoteItemModel', {
  id: int,
  voteTotal: nullable(int),
  starCandyTotal: nullable(int),
  starCandyBonusTotal: nullable(int),
  voteId: int,
  artist: nullable(ArtistModel),
  artistGroup: nullable(ArtistGroupModel),
})
export type VoteItemModel = RecordOf<typeof VoteItemModel>

export const VoteModel = record('VoteModel', {
  id: int,
  title: json,
  voteCategory: nullable(text),
  mainImage: nullable(text),
  waitImage: nullable(text),
  resultImage: nullable(text),
  voteContent: nullable(text),
  voteItem: nullable(nestedRows(VoteItemModel)),
  createdAt: nullable(dateTime),
  visibleAt: nullable(dateTime),
  stopAt: nullable(dateTime),
  startAt: nullable(dateTime),
  // Not columns, and only true at the time of the response. The current state follows from `startAt` and `stopAt`.
  isEnded: nullable(bool),
  isUpcoming: nullable(bool),
  isPartnership: nullable(bool),
  partner: nullable(text),
  area: nullable(text),
  reward: nullable(nestedRows(RewardModel)),
})
export type VoteModel = RecordOf<typeof VoteModel>

/** A milestone of a vote: the reward is given when the vote reaches `amount` votes. */
export const VoteAchieve = record('VoteAchieve', {
  id: int,
  voteId: int,
  rewardId: int,
  order: int,
  amount: int,
  reward: RewardModel,
  vote: VoteModel,
})
export type VoteAchieve = RecordOf<typeof VoteAchieve>

/** A single vote of a user for a candidate, with the candy spent. */
export const VotePickModel = record('VotePickModel', {
  id: int,
  vote: VoteModel,
  voteItem: VoteItemModel,
  amount: nullable(int),
  starCandyUsage: nullable(int),
  starCandyBonusUsage: nullable(int),
  cottonCandyUsage: nullable(int),
  createdAt: nullable(dateTime),
  updatedAt: nullable(dateTime),
})
export type VotePickModel = RecordOf<typeof VotePickModel>
