import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { Billing, StorePurchase } from '#/platform/billing'

import { isWithinCooldown, PURCHASE_TIMEOUT, COOLDOWN } from './progress'
import { dueReceipts, nextRetryIn, type QueuedReceipt } from './receipt-queue'
import { isFromCurrentUser, type createSettlementQueue } from './settlement-queue'
import { unfinishedPurchases } from './unfinished-purchases'

/** So that nothing is tried again and again without a breath. */
const MIN_RETRY_DELAY = 4_000
/** The store may list a payment only some seconds after its sheet has closed. */
const STORE_RECHECK_DELAY = 8_000

type SettlementQueue = ReturnType<typeof createSettlementQueue>

const toStorePurchase = ({ receipt, productId, user_id, pending_intake }: QueuedReceipt): StorePurchase => ({
  receipt,
  productId,
  owner: user_id,
  state: pending_intake ? 'pending' : 'paid',
})

/** Nobody waits for what somebody else has paid, or nobody yet. */
const isPaidByCurrentUser = (purchase: StorePurchase) => purchase.state === 'paid' && isFromCurrentUser(purchase)

/**
 * Settles what the store holds and what is written down, one by one. Answers whether all that this person has paid is
 * decided now.
 */
async function settleAllPurchases(billing: Billing, { settle }: SettlementQueue): Promise<boolean> {
  let isDecided = true
  const held = await billing.unconsumedPurchases().catch((error: unknown) => {
    logger.warning('The store did not tell what it holds', error)
    isDecided = false
    return []
  })
  for (const purchase of held) {
    const { outcome, end } = settle(purchase)
    if (!isPaidByCurrentUser(purchase)) continue
    await end
    if ((await outcome) === 'unsettled') isDecided = false
  }
  const isHeld = new Set(held.map(({ receipt }) => receipt))
  for (const purchase of (await dueReceipts()).map(toStorePurchase)) {
    if (isHeld.has(purchase.receipt)) continue
    const { end } = settle(purchase)
    if (isPaidByCurrentUser(purchase)) await end
  }
  return isDecided
}

/** Sees to it that what was paid becomes candy, whatever was cut off, and knows whether it has. */
export function createReconciliation(billing: Billing, settling: SettlementQueue) {
  let isReconciled = false
  let lastRunAt: number | undefined
  let retryTimer: ReturnType<typeof setTimeout> | undefined

  /** Milliseconds until the server is asked again for the candy of whoever is here; nothing when it owes them none. */
  function nextRetryDelay(): Promise<number | undefined> {
    const userId = currentUserId()
    return nextRetryIn((one) => one.user_id === userId && !settling.isRefused(one.receipt))
  }

  /** Nobody need ask for their candy themselves: the server gets its receipt when it is due, else the store is asked. */
  async function scheduleRetry(): Promise<void> {
    const due = await nextRetryDelay()
    const awaited = (await unfinishedPurchases(currentUserId())).findLast(({ told }) => told !== 'pending')
    const wait = due ?? (awaited && (isWithinCooldown(awaited.since) ? STORE_RECHECK_DELAY : COOLDOWN))
    clearTimeout(retryTimer)
    if (wait !== undefined) retryTimer = setTimeout(() => void reconcile(), Math.max(wait, MIN_RETRY_DELAY))
  }

  /** Longer than a moment takes only what the server does not settle. */
  async function reconcile(patience = PURCHASE_TIMEOUT): Promise<void> {
    lastRunAt = Date.now()
    const userId = currentUserId()
    const work = settleAllPurchases(billing, settling).then((isDecided) => {
      if (userId === currentUserId()) isReconciled ||= isDecided
      void scheduleRetry()
    })
    await Promise.race([work, pause(patience)])
  }

  return {
    reconcile,
    /** For whoever comes back to the application, perhaps every other minute. */
    reconcileIfDue: () => void (isWithinCooldown(lastRunAt) || reconcile()),
    scheduleRetry,
    /** Whether it was known once that nothing paid by whoever is here still waits for its candy. */
    isReconciled: () => isReconciled,
    /** For somebody else, and for a store that is opened anew. */
    resetReconciled: () => void (isReconciled = false),
    hasUncreditedReceipt: async () => (await nextRetryDelay()) !== undefined,
  }
}
