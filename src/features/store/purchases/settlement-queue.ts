import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { StorePurchase } from '#/platform/billing'

import { isGranted, type PurchaseOutcome } from './outcome'
import { canonicalProductKey } from './progress'
import { findQueuedReceipt } from './receipt-queue'
import { settlePurchase, type SettleResult, type SettlementServices } from './settle-purchase'
import { isReceiptShown, markReceiptShown } from './shown-receipts'

interface SettlementRun {
  readonly state: StorePurchase['state']
  /** Nothing when its owner had seen the candy before. */
  readonly outcome: Promise<PurchaseOutcome | undefined>
  /** Whether the product can be sold again. */
  readonly end: Promise<boolean>
}

/** Is told whatever is new about a purchase, until its owner has their candy. */
type OnOutcome = (purchase: StorePurchase, userId: string, outcome: PurchaseOutcome) => Promise<void>

/** Whether a purchase belongs to whoever is here, as far as the store tells. */
export const isFromCurrentUser = ({ owner }: StorePurchase): boolean => owner === undefined || owner === currentUserId()

/** Settles purchases, each once at a time, whoever brings them. */
export function createSettlementQueue(services: SettlementServices, onOutcome: OnOutcome) {
  const runs = new Map<string, SettlementRun>()
  /** What was last heard of a receipt in this run of the application. */
  const lastOutcomes = new Map<string, PurchaseOutcome>()
  /** What the store has let go of; its events may still come. */
  const consumed = new Set<string>()

  const consume = async (receipt: string) => consumed.has(receipt) || services.billing.consume(receipt)

  async function runSettlement(purchase: StorePurchase): Promise<Partial<SettleResult>> {
    const { receipt } = purchase
    try {
      const written = await findQueuedReceipt(receipt)
      const userId = purchase.owner ?? written?.user_id ?? currentUserId()
      if (userId === null) return {}
      const isHere = () => userId === currentUserId()
      // Somebody else's purchase waits until they are back.
      const settleIfHere = () => (isHere() ? settlePurchase(purchase, userId, services) : undefined)
      if (await isReceiptShown(receipt)) {
        // Only its report can be missing.
        const settled = written && (await settleIfHere())
        return { finish: settled?.finish ?? (() => consume(receipt)) }
      }
      const settled = await settleIfHere()
      const outcome = settled && isHere() ? settled.outcome : 'signedOut'
      const isNews = outcome !== lastOutcomes.get(receipt)
      if (isHere()) lastOutcomes.set(receipt, outcome)
      if (isNews) await onOutcome(purchase, userId, outcome)
      if (isGranted(outcome)) await markReceiptShown(receipt)
      return { ...settled, outcome }
    } catch (error) {
      logger.error('A purchase could not be settled', error)
      return { outcome: 'unsettled' }
    }
  }

  async function finish(receipt: string, settled: Partial<SettleResult>): Promise<boolean> {
    try {
      if (await settled.finish?.()) consumed.add(receipt)
    } catch (error) {
      logger.warning('A purchase could not be completed at the store', error)
    }
    return consumed.has(receipt)
  }

  function settle(purchase: StorePurchase): SettlementRun {
    const { receipt, state } = purchase
    const before = runs.get(receipt)
    // A payment that has come through must not join what was sent while the store still waited for it.
    if (before?.state === state) return before
    const settled = Promise.resolve(before?.end).then(() => runSettlement(purchase))
    const run: SettlementRun = {
      state,
      outcome: settled.then((answer) => answer.outcome),
      end: settled
        .then((answer) => finish(receipt, answer))
        .finally(() => runs.get(receipt) === run && runs.delete(receipt)),
    }
    runs.set(receipt, run)
    return run
  }

  /** What the store still holds of a product; it may go on listing what it has let go of. */
  async function findUnconsumed(product: string): Promise<StorePurchase | undefined> {
    const held = await services.billing.unconsumedPurchases()
    return held.find(({ productId, receipt }) => canonicalProductKey(productId) === product && !consumed.has(receipt))
  }

  /** Whether the server gives nothing for a receipt, as far as this run of the application knows. */
  const isRefused = (receipt: string): boolean => lastOutcomes.get(receipt) === 'refused'

  return { settle, findUnconsumed, isRefused }
}
