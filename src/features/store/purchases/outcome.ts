import { enumeration, type RecordOf } from '#/core/record'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

/** Money may still be on its way, or candy. */
export const UnresolvedOutcome = enumeration([
  /** Nobody knows whether it was paid. */
  'unheard',
  /** The store waits for the money. */
  'pending',
  /** Paid; the server has not said anything final yet. */
  'unsettled',
  /** Paid, and its buyer is not signed in any more. */
  'signedOut',
])
export type UnresolvedOutcome = RecordOf<typeof UnresolvedOutcome>

/** What somebody was promised who wants to pay. */
export interface PurchaseConfirmation {
  readonly isEventPromised: boolean
}

/** What became of a purchase. */
export type PurchaseOutcome =
  | { readonly settlement: PurchaseSettlementResultModel }
  /** The candy had come before. */
  | 'grantedBefore'
  | UnresolvedOutcome
  /** The server gives nothing for it, and the store pays it back. */
  | 'refused'
  | 'cancelled'
  /** Nothing was sold. */
  | 'failed'
  /** The phone has no connection, so that nothing could be sold. */
  | 'offline'
  /** The store still holds a purchase of the product, which is somebody else's. */
  | 'held'
  /** The candy of an earlier one is there, but the store lets go of it only after a restart. */
  | 'heldUntilRestart'
  /** An earlier payment has not become candy yet. */
  | 'crediting'
  /** It is not known yet whether everything paid has become candy. */
  | 'notReady'
  | 'busy'

export const isUnresolved = (outcome: PurchaseOutcome): outcome is UnresolvedOutcome =>
  UnresolvedOutcome.values.some((open) => open === outcome)

export const isGranted = (outcome: PurchaseOutcome): outcome is Extract<PurchaseOutcome, object> | 'grantedBefore' =>
  typeof outcome === 'object' || outcome === 'grantedBefore'
