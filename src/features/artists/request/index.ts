import type { DateTime } from '#/core/date-time'
import { overlay } from '#/navigation'

export interface VoteItemRequestProps {
  readonly voteId: number
  /** What the vote is about: "musical" or anything else. */
  readonly area: string | null
  readonly stopAt: DateTime | null
}

/** For who misses an artist among the candidates of a vote. */
export const voteItemRequestDialog = overlay<VoteItemRequestProps>('VoteItemRequestDialog', () =>
  import('./VoteItemRequestDialog').then((module) => module.VoteItemRequestDialog),
)
