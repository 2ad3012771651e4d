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

/** What the server has counted, why it has not, or what else the person has to know. */
export type VoteOutcome = { readonly receipt: VoteReceipt } | { readonly message: string } | { readonly notice: string }
