import type { DateTime } from '#/core/date-time'
import type { VotePortal } from '#/models/enumerations'
import type { VoteItemModel, VoteModel } from '#/models/vote'

/** Whom somebody votes for, and where. */
export interface Ballot {
  readonly vote: VoteModel
  readonly voteItem: VoteItemModel
  readonly portal: VotePortal
}

/** What the server has counted. */
export interface VoteReceipt {
  readonly addedVoteTotal: number
  readonly updatedAt: DateTime
}

/** What the server has counted, or what the person has to be told. */
export type VoteOutcome = { readonly receipt: VoteReceipt } | { readonly message: string }
