import { logger } from '#/core/logger'
import type { Billing, StoreProduct, StorePurchase } from '#/platform/billing'

import type { PurchaseOutcome } from './outcome'
import { canonicalProductKey, PATIENCE } from './progress'
import { leaveTrace } from './traces'
import type { Wait } from './wait'

interface Till {
  readonly billing: Billing
  /** Settles what the store has told of; answers what became of it. */
  readonly take: (purchase: StorePurchase) => Promise<PurchaseOutcome | undefined>
}

/** Asks the store what was bought: its word may have been lost, or come only later. */
export async function lookForPurchase(wait: Wait, { billing, take }: Till, said?: PurchaseOutcome): Promise<void> {
  if (wait.step === 'sheetOpen') wait.step = 'back'
  const held = await billing.held().catch(() => [])
  const bought = held.find(
    ({ productId, owner, receipt }) =>
      canonicalProductKey(productId) === wait.product &&
      (owner ?? wait.userId) === wait.userId &&
      wait.known.get(receipt) !== 'granted',
  )
  const outcome = (bought && (await take(bought))) ?? said
  if (outcome) wait.end(outcome)
}

/** Lets the person pay in the store's sheet. The wait ends in time, whatever the store says or leaves unsaid. */
export async function openPayment(product: StoreProduct, wait: Wait, till: Till): Promise<void> {
  wait.step = 'sheetOpen'
  leaveTrace('sheetOpened', wait.product, wait.userId)
  setTimeout(() => {
    if (wait.step === 'over') return
    leaveTrace('timedOut', wait.product, wait.userId)
    // Without the store's word nobody knows whether money was taken.
    wait.end(wait.step === 'paid' ? 'unsettled' : 'unheard')
  }, PATIENCE)
  try {
    const isDone = await till.billing.openSheet(product, wait.userId)
    await lookForPurchase(wait, till, isDone ? undefined : 'cancelled')
  } catch (error) {
    logger.error('The store did not sell a product', error)
    await lookForPurchase(wait, till, 'failed')
  }
}
