import { logger } from '#/core/logger'
import type { Billing, StorePurchase } from '#/platform/billing'

import { isOwn, type purchaseSettling } from './settling'
import { dueReceipts, type WrittenReceipt } from './written-receipts'

const asPurchase = ({ receipt, productId, user_id, pending_intake }: WrittenReceipt): StorePurchase => ({
  receipt,
  productId,
  owner: user_id,
  state: pending_intake ? 'pending' : 'paid',
})

interface CaughtUp {
  /** What the store holds after that. */
  readonly held: readonly StorePurchase[]
  /** What became of all that this person has paid: "unknown" when the store did not tell what it holds. */
  readonly standing: 'settled' | 'open' | 'unknown'
}

/** Settles what the store holds and what is written down, one by one and without a word to the person. */
export async function catchUp(
  billing: Billing,
  { settle, isFinished }: ReturnType<typeof purchaseSettling>,
): Promise<CaughtUp> {
  let standing: CaughtUp['standing'] = 'settled'
  const held = await billing.held().catch((error: unknown) => {
    logger.warning('The store did not tell what it holds', error)
    standing = 'unknown'
    return []
  })
  for (const purchase of held) {
    const { outcome, end } = settle(purchase)
    await end
    if ((await outcome) === 'unsettled' && isOwn(purchase)) standing = 'open'
  }
  const isHeld = new Set(held.map(({ receipt }) => receipt))
  for (const written of await dueReceipts()) {
    if (!isHeld.has(written.receipt)) await settle(asPurchase(written)).end
  }
  return { held: held.filter(({ receipt }) => !isFinished(receipt)), standing }
}
