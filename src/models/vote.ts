import { nestedRows } from '#/backend/parse-rows'
import { bool, dateTime, int, json, nullable, record, text, type RecordOf } from '#/core/record'
import { ArtistGroupModel, ArtistModel } from '#/models/artist'
import { RewardModel } from '#/models/reward'

/** Where a vote is held: in the portal of votes, or in that of pictures. */
export type VotePortal = 'vote' | 'pic'

/** Which votes are listed. "debug" is every vote, for administrators. */
export type VoteStatus = 'active' | 'upcoming' | 'end' | 'activeAndUpcoming' | 'debug'

/** One candidate: an artist, or a whole group. */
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
  // No columns, and true only when they were sent: what a vote is now follows from its times.
  isEnded: nullable(bool),
  isUpcoming: nullable(bool),
  isPartnership: nullable(bool),
  partner: nullable(text),
  area: nullable(text),
  reward: nullable(nestedRows(RewardModel)),
})
export type VoteModel = RecordOf<typeof VoteModel>

/** A step that a vote reaches at `amount` votes, and its prize. */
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

/** What a person has spent on a candidate at one time. */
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
