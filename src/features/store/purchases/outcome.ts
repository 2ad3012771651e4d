import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

/** What became of a purchase. */
export type PurchaseOutcome =
  | { readonly settlement: PurchaseSettlementResultModel }
  /** The candy had come before. */
  | 'grantedBefore'
  /** The store waits for the money. */
  | 'pending'
  /** Paid; the server has not said anything final yet. */
  | 'unsettled'
  /** The server gives nothing for it, and the store pays it back. */
  | 'refused'
  | 'cancelled'
  | 'failed'
  /** The sheet is closed, and the store has said nothing. */
  | 'unheard'
  /** The person has not come back from the sheet. */
  | 'away'
  /** The store still holds an earlier purchase of the product. */
  | 'held'
  /** The candy of an earlier one is there, but the store lets go of it only after a restart. */
  | 'heldUntilRestart'
  /** It is not known yet whether everything paid has become candy. */
  | 'notReady'
  | 'busy'

export const isGranted = (outcome: PurchaseOutcome | undefined) =>
  typeof outcome === 'object' || outcome === 'grantedBefore'
