import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StorePurchase } from '#/platform/billing'
import { hasConnection } from '#/platform/connectivity'

import type { PurchaseOutcome } from './outcome'
import { isWithinCooldown } from './progress'
import type { createReconciliation } from './reconciliation'
import { isFromCurrentUser, type createSettlementQueue } from './settlement-queue'
import { isReceiptShown } from './shown-receipts'
import { findUnfinishedPurchase, type UnfinishedPurchase } from './unfinished-purchases'

/** How long somebody waits for what was paid before. */
const EARLIER_PURCHASE_TIMEOUT = 5_000

interface PurchaseContext extends ReturnType<typeof createSettlementQueue>, ReturnType<typeof createReconciliation> {
  /** Settles a purchase and has whoever waits hear of it. */
  readonly processPurchase: (purchase: StorePurchase) => Promise<PurchaseOutcome | undefined>
}

/** The store sells nothing of which it still holds a purchase. */
async function blockedByUnconsumed(purchase: StorePurchase, { settle, processPurchase }: PurchaseContext) {
  // Who likes the candy that has just come may tap again before the store has let go of the first purchase.
  if (await isReceiptShown(purchase.receipt)) return (await settle(purchase).end) ? undefined : 'heldUntilRestart'
  if (!isFromCurrentUser(purchase)) return 'held'
  return (await Promise.race([processPurchase(purchase), pause(EARLIER_PURCHASE_TIMEOUT)])) ?? 'unsettled'
}

/** Why somebody does not pay now. What was paid before becomes candy first: nobody pays twice for one. */
export async function findBlockingOutcome(
  { userId, product }: Pick<UnfinishedPurchase, 'userId' | 'product'>,
  till: PurchaseContext,
): Promise<PurchaseOutcome | undefined> {
  const awaited = await findUnfinishedPurchase(userId, product)
  const told = isWithinCooldown(awaited?.since) ? awaited?.told : undefined
  if (told === 'unsettled') return told
  if (!(await hasConnection())) return 'offline'
  try {
    const held = await till.findUnconsumed(product)
    const obstacle = held && (await blockedByUnconsumed(held, till))
    if (obstacle) return obstacle
  } catch (error) {
    logger.warning('The store did not tell what it holds', error)
    return told ? 'unheard' : 'notReady'
  }
  if (!till.isReconciled()) await till.reconcile(EARLIER_PURCHASE_TIMEOUT)
  if (till.isReconciled()) return undefined
  return (await till.hasUncreditedReceipt()) ? 'crediting' : 'notReady'
}
