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
  /** Paid, and nobody is signed in any more who could get the candy. */
  | 'signedOut'
  /** The server gives nothing for it, and the store pays it back. */
  | 'refused'
  | 'cancelled'
  | 'failed'
  /** The store has said nothing: perhaps it was paid, perhaps not. */
  | 'unheard'
  /** The store still holds a purchase of the product, which is somebody else's. */
  | 'held'
  /** The candy of an earlier one is there, but the store lets go of it only after a restart. */
  | 'heldUntilRestart'
  /** An earlier payment has not become candy yet. */
  | 'crediting'
  /** It is not known yet whether everything paid has become candy. */
  | 'notReady'
  | 'busy'

/** Nothing more can become of the payment; else money may still be on its way, or candy. */
export const isOver = (outcome: PurchaseOutcome): boolean =>
  typeof outcome === 'object' || !['pending', 'unsettled', 'signedOut', 'unheard'].includes(outcome)

export const isGranted = (outcome: PurchaseOutcome): outcome is Extract<PurchaseOutcome, object> | 'grantedBefore' =>
  typeof outcome === 'object' || outcome === 'grantedBefore'
