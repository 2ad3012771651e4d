import type { DateTime } from '#/core/date-time'
import type { VoteItemModel, VoteModel, VotePortal } from '#/models/vote'

/** Whom somebody votes for, and where. */
export interface Ballot {
  readonly vote: VoteModel
  readonly voteItem: VoteItemModel
  readonly portal: VotePortal
}

/** A vote of the partner award, which has rules of its own. */
export const isPartnerVote = ({ partner }: VoteModel): boolean => partner?.trim().toLowerCase() === 'orza'

/** Votes for the partner's award have a price and a dialog of their own, except in the picture portal. */
export const isForPartner = ({ vote, portal }: Ballot): boolean => portal !== 'pic' && isPartnerVote(vote)

/** What the server has counted. */
export interface VoteReceipt {
  readonly addedVoteTotal: number
  readonly updatedAt: DateTime
}

/** What is said in place of a celebration. */
export type VoteFailure =
  /** Why the server has not counted the vote. */
  | { readonly message: string }
  /** The same, when another amount may still do. */
  | { readonly refusal: string }
  /** What else the person has to know. */
  | { readonly notice: string }

export type VoteOutcome = { readonly receipt: VoteReceipt } | VoteFailure
