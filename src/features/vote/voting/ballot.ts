import type { DateTime } from '#/core/date-time'
import type { VoteItemModel, VoteModel, VotePortal } from '#/models/vote'

/** A candidate to vote for. */
export interface Ballot {
  readonly vote: VoteModel
  readonly voteItem: VoteItemModel
  readonly portal: VotePortal
}

/** Votes for the partner's award have their own rules. */
export const isPartnerVote = ({ partner }: VoteModel): boolean => partner?.trim().toLowerCase() === 'orza'

/** Whether the partner's price and dialog apply. They do not in the picture portal. */
export const isForPartner = ({ vote, portal }: Ballot): boolean => portal !== 'pic' && isPartnerVote(vote)

export interface VoteReceipt {
  readonly addedVoteTotal: number
  readonly updatedAt: DateTime
}

/** A vote that has counted. */
export interface VoteSuccess {
  readonly receipt: VoteReceipt
  /** Call it when the user sees the outcome. */
  readonly onShown?: () => void
}

/** The message that is shown instead of the celebration. */
export type VoteFailure =
  /** Why the vote did not count. */
  | { readonly message: string }
  /** The server rejected this amount. Another one may be accepted. */
  | { readonly refusal: string }
  /** Anything but an error. */
  | { readonly notice: string; readonly onShown?: () => void }

export type VoteOutcome = VoteSuccess | VoteFailure

/** A vote to which the server has responded. */
export interface VoteResponse {
  /** Updates what is on screen. Throws if the response is invalid. */
  readonly apply: () => VoteOutcome
  readonly onShown?: () => void
}
