import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { StorePurchase } from '#/platform/billing'

import { isGranted, type PurchaseOutcome } from './outcome'
import { canonicalProductKey } from './progress'
import { isCandySeen, noteSeen } from './seen-candy'
import { settlePurchase, type Settled, type SettlingServices } from './settle-purchase'
import { writtenReceipt } from './written-receipts'

interface Run {
  readonly state: StorePurchase['state']
  /** Nothing when its owner had seen the candy before. */
  readonly outcome: Promise<PurchaseOutcome | undefined>
  /** Whether the product can be sold again. */
  readonly end: Promise<boolean>
}

/** Is told whatever is new about a purchase, until its owner has their candy. */
type Hear = (purchase: StorePurchase, userId: string, outcome: PurchaseOutcome) => Promise<void>

/** Whether a purchase belongs to whoever is here, as far as the store tells. */
export const isOwn = ({ owner }: StorePurchase): boolean => owner === undefined || owner === currentUserId()

/** Settles purchases, each once at a time, whoever brings them. */
export function purchaseSettling(services: SettlingServices, hear: Hear) {
  const runs = new Map<string, Run>()
  /** What was last heard of a receipt in this run of the application. */
  const known = new Map<string, PurchaseOutcome>()
  /** What the store has let go of; its events may still come. */
  const finished = new Set<string>()

  const letGo = async (receipt: string) => finished.has(receipt) || services.billing.complete(receipt)

  async function settleOnce(purchase: StorePurchase): Promise<Partial<Settled>> {
    const { receipt } = purchase
    try {
      const written = await writtenReceipt(receipt)
      const userId = purchase.owner ?? written?.user_id ?? currentUserId()
      if (userId === null) return {}
      const isHere = () => userId === currentUserId()
      // Somebody else's purchase waits until they are back.
      const settleIfHere = () => (isHere() ? settlePurchase(purchase, userId, services) : undefined)
      if (await isCandySeen(receipt)) {
        // Only its report can be missing.
        const settled = written && (await settleIfHere())
        return { finish: settled?.finish ?? (() => letGo(receipt)) }
      }
      const settled = await settleIfHere()
      const outcome = settled && isHere() ? settled.outcome : 'signedOut'
      const isNews = outcome !== known.get(receipt)
      if (isHere()) known.set(receipt, outcome)
      if (isNews) await hear(purchase, userId, outcome)
      if (isGranted(outcome)) await noteSeen(receipt)
      return { ...settled, outcome }
    } catch (error) {
      logger.error('A purchase could not be settled', error)
      return { outcome: 'unsettled' }
    }
  }

  async function finish(receipt: string, settled: Partial<Settled>): Promise<boolean> {
    try {
      if (await settled.finish?.()) finished.add(receipt)
    } catch (error) {
      logger.warning('A purchase could not be completed at the store', error)
    }
    return finished.has(receipt)
  }

  function settle(purchase: StorePurchase): Run {
    const { receipt, state } = purchase
    const before = runs.get(receipt)
    // A payment that has come through must not join what was sent while the store still waited for it.
    if (before?.state === state) return before
    const settled = Promise.resolve(before?.end).then(() => settleOnce(purchase))
    const run: Run = {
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
  async function heldOf(product: string): Promise<StorePurchase | undefined> {
    const held = await services.billing.held()
    return held.find(({ productId, receipt }) => canonicalProductKey(productId) === product && !finished.has(receipt))
  }

  /** Whether the server gives nothing for a receipt, as far as this run of the application knows. */
  const isRefused = (receipt: string): boolean => known.get(receipt) === 'refused'

  return { settle, heldOf, isRefused }
}
