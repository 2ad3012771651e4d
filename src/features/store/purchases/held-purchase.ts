import type { StorePurchase } from '#/platform/billing'

import type { PurchaseOutcome } from './outcome'
import { isOwn, type Knowledge } from './settling'

type Known = ReadonlyMap<string, Knowledge>

/** Why a product is not for sale while the store holds a purchase of it; nothing before that was settled. */
export function obstacleIn(purchase: StorePurchase, receipts: Known): PurchaseOutcome | undefined {
  if (!isOwn(purchase)) return 'held'
  const known = receipts.get(purchase.receipt)
  if (known === 'granted') return 'heldUntilRestart'
  const isPaidMeanwhile = known === 'pending' && purchase.state === 'paid'
  return known === 'seen' || isPaidMeanwhile ? undefined : known
}

/** Whether the person has paid and waits for their candy. */
export const isBeingCredited = (purchase: StorePurchase, receipts: Known): boolean =>
  purchase.state === 'paid' && (obstacleIn(purchase, receipts) ?? 'unsettled') === 'unsettled'
