/*
 * Registers the dialog as an overlay. Its component comes through a dynamic import, so it is not
 * loaded together with this module.
 */
import type { DateTime } from '#/core/date-time'
import { overlay } from '#/navigation'

export interface VoteItemRequestProps {
  readonly voteId: number
  /** "musical" limits the search to musical artists. */
  readonly area: string | null
  readonly stopAt: DateTime | null
}

export const voteItemRequestDialog = overlay<VoteItemRequestProps>('VoteItemRequestDialog', () =>
  import('./VoteItemRequestDialog').then((module) => module.VoteItemRequestDialog),
)
