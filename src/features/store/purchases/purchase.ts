import { bool, enumeration, int, nullable, record, text, withDefault, type RecordOf } from '#/core/record'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

import { FIVE_MINUTES, isWithin, WEEK } from './progress'

const State = enumeration(['paying', 'pending', 'paid', 'refused', 'granted', 'completed'])
type State = RecordOf<typeof State>

type PurchaseEvent =
  /** The store reports an order without money, for example to be paid in a shop. */
  | 'pending'
  /** The store reports the money. */
  | 'paid'
  /** The server has granted the candy. */
  | 'granted'
  /** The server grants nothing for it. */
  | 'rejected'
  /** The store has consumed it: the product can be bought again. */
  | 'consumed'

/**
 * Each state with the events that end it; any other event is late and changes nothing. `onTap` is the result of a tap on
 * the product as long as the store lists the purchase.
 *
 *     sheet opened ──> paying ──────────> paid ──> granted ──> completed
 *                        ├──> pending ──────┘└──> refused
 *                        └──> deleted: the user cancelled, or nothing was sold
 */
const states: Readonly<
  Record<State, { readonly [Name in PurchaseEvent]?: State } & { readonly onTap?: PurchaseResult }>
> = {
  paying: { pending: 'pending', paid: 'paid' },
  pending: { paid: 'paid', granted: 'granted', onTap: 'pending' },
  paid: { granted: 'granted', rejected: 'refused', onTap: 'paid' },
  refused: { granted: 'granted', onTap: 'refused' },
  granted: { consumed: 'completed', onTap: 'restartNeeded' },
  completed: {},
}
export const stateAfter = (event: PurchaseEvent, { state }: Purchase): State => states[state][event] ?? state

/** A new field must be `nullable` or `withDefault`: else an update would make the phone forget all its purchases. */
export const Purchase = record('Purchase', {
  /** The buyer. Null if the store names none and no user is signed in. */
  user: nullable(text),
  /** By `productKey`. */
  product: text,
  /** Null until the store reports the purchase. */
  receipt: nullable(text),
  orderId: nullable(text),
  state: State,
  /** When the sheet was opened, else when the store first reported it. In milliseconds, by this phone's clock. */
  since: int,
  /** The buyer has seen the payment sheet, but not the result. */
  isAwaited: bool,
  /** The buyer was promised the bonus of an event. */
  isEventPromised: bool,
  /** In which the store sold it. */
  currency: nullable(text),
  /** When the receipt is sent to the server; null if there is nothing to send. */
  sendAt: nullable(int),
  failedRequests: withDefault(int, 0),
})
export type Purchase = RecordOf<typeof Purchase>

export const newPurchase = (values: Pick<Purchase, 'user' | 'product' | 'state'> & Partial<Purchase>): Purchase => ({
  receipt: null,
  orderId: null,
  since: Date.now(),
  isAwaited: false,
  isEventPromised: false,
  currency: null,
  sendAt: null,
  failedRequests: 0,
  ...values,
})

/** Money may have been taken, and the final result is still to come. */
const unresolvedResults = [
  /** Unknown whether it was paid. */
  'paying',
  /** The store waits for the money. */
  'pending',
  /** The server has not granted the candy yet. */
  'paid',
  /** Paid, but the buyer has signed out. */
  'signedOut',
] as const
type UnresolvedResult = (typeof unresolvedResults)[number]

/** Every way in which `purchases.buy()` can end. */
export type PurchaseResult =
  | { readonly settlement: PurchaseSettlementResultModel }
  /** The candy was granted before; the server does not repeat the amounts. */
  | 'grantedBefore'
  | UnresolvedResult
  /** The server grants nothing, and the store refunds the money. */
  | 'refused'
  /** The account was deleted during the payment, and the store refunds the money. */
  | 'accountDeleted'
  | 'cancelled'
  /** Nothing was sold. */
  | 'failed'
  | 'offline'
  /** The store still lists another user's purchase of the product. */
  | 'ownedByOther'
  /** The candy is there, but the store consumes the purchase only after a restart. */
  | 'restartNeeded'
  /** An earlier payment, unknown to the user, is still being credited. */
  | 'crediting'
  /** The store cannot be asked about earlier payments. */
  | 'notReady'
  | 'busy'

export const isGranted = (result: PurchaseResult): result is Extract<PurchaseResult, object> | 'grantedBefore' =>
  typeof result === 'object' || result === 'grantedBefore'

export const isUnresolved = (result: PurchaseResult): result is UnresolvedResult =>
  unresolvedResults.some((one) => one === result)

/** What a purchase is for, and who taps. */
export interface Tap {
  readonly user: string
  readonly product: string
}

/** The result of a tap because of an earlier purchase, or undefined if that does not block it. */
export function resultOfTap({ user, product }: Tap, earlier: Purchase, isListed: boolean): PurchaseResult | undefined {
  const { state, since, isAwaited } = earlier
  const isOwn = earlier.user === user
  const isOwnPaid = isOwn && state === 'paid'
  if (earlier.product !== product) {
    return isOwnPaid && !isAwaited && isWithin(FIVE_MINUTES, since) ? 'crediting' : undefined
  }
  // An empty list of the store proves nothing. After a week it has refunded what the server did not settle.
  if (!isListed && !(isOwnPaid && isWithin(WEEK, since))) return undefined
  const { onTap } = states[state]
  return onTap && (isOwn ? onTap : 'ownedByOther')
}
