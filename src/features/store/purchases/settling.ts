import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { StorePurchase } from '#/platform/billing'

import { isGranted, type PurchaseOutcome } from './outcome'
import { settlePurchase, type Settled, type SettlingServices } from './settle-purchase'
import { writtenReceipt } from './written-receipts'

interface Run {
  readonly state: StorePurchase['state']
  /** The store has told of the purchase by itself. */
  isNews: boolean
  /** Nothing when it is somebody else's, or was over before. */
  readonly outcome: Promise<PurchaseOutcome | undefined>
  readonly end: Promise<unknown>
}

/** What is known of a receipt in this run of the application. */
export type Knowledge = 'seen' | 'granted' | Exclude<PurchaseOutcome, object>

type Hear = (purchase: StorePurchase, userId: string, settled: Settled, isNews: boolean) => void

/** Whom the store names, else whom the receipt was written down for, else whoever is here. */
const ownerOf = async ({ owner, receipt }: StorePurchase) =>
  owner ?? (await writtenReceipt(receipt))?.user_id ?? currentUserId()

/** Whether a purchase belongs to whoever is here, as far as the store tells. */
export const isOwn = ({ owner }: StorePurchase): boolean => owner === undefined || owner === currentUserId()

/** Settles purchases, each once at a time, whoever brings them; `hear` is told of every outcome. */
export function purchaseSettling(services: SettlingServices, hear: Hear) {
  const runs = new Map<string, Run>()
  const known = new Map<string, Knowledge>()
  /** What the store has let go of; its events may still come. */
  const finished = new Set<string>()

  async function settleOnce(purchase: StorePurchase): Promise<Settled | undefined> {
    const { receipt } = purchase
    try {
      const userId = await ownerOf(purchase)
      // Somebody else's purchase waits until they are back.
      if (userId === null || userId !== currentUserId()) return undefined
      // What is written down is not over: its report is missing.
      if (finished.has(receipt) && !(await writtenReceipt(receipt))) return undefined
      const settled = await settlePurchase(purchase, userId, services)
      const { outcome } = settled
      if (known.get(receipt) !== 'granted') known.set(receipt, isGranted(outcome) ? 'granted' : outcome)
      hear(purchase, userId, settled, runs.get(receipt)?.isNews === true)
      return settled
    } catch (error) {
      logger.error('A purchase could not be settled', error)
      return { outcome: 'unsettled' }
    }
  }

  async function finish(receipt: string, settled: Settled | undefined): Promise<void> {
    try {
      if (await settled?.finish?.()) finished.add(receipt)
    } catch (error) {
      logger.warning('A purchase could not be completed at the store', error)
    }
  }

  function settle(purchase: StorePurchase, isNews = false): Run {
    const { receipt, state } = purchase
    const before = runs.get(receipt)
    // A payment that has come through must not join what was sent while the store still waited for it.
    if (before?.state === state) {
      before.isNews ||= isNews
      return before
    }
    if (!known.has(receipt)) known.set(receipt, 'seen')
    const settled = Promise.resolve(before?.end).then(() => settleOnce(purchase))
    const run: Run = {
      state,
      isNews,
      outcome: settled.then((answer) => answer?.outcome),
      end: settled
        .then((answer) => finish(receipt, answer))
        .finally(() => runs.get(receipt) === run && runs.delete(receipt)),
    }
    runs.set(receipt, run)
    return run
  }

  /** Waits while the store is being told that the candy is there. */
  async function whileCompleted(receipt: string): Promise<void> {
    if (known.get(receipt) === 'granted') await runs.get(receipt)?.end
  }

  return { settle, known, whileCompleted, isFinished: (receipt: string) => finished.has(receipt) }
}
