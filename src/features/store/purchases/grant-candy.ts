import { ConfigService } from '#/backend/remote-config'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { refreshUserInfo } from '#/features/account'
import { refreshWallet, walletApplier } from '#/features/wallet'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import type { Billing } from '#/platform/billing'

import { changePurchase } from './ledger'
import { stateAfter, type Purchase, type PurchaseResult } from './purchase'
import { verifyReceipt } from './verify-receipt'

export interface GrantServices {
  readonly billing: Billing
  /** Stores the analytics report of a purchase. Resolves to false if that failed. */
  readonly report: (purchase: Purchase, settlement: PurchaseSettlementResultModel) => Promise<boolean>
  /** Called with what is new about a purchase. */
  readonly onResult: (purchase: Purchase, result: PurchaseResult) => void
}

async function acceptsPendingPayments(): Promise<boolean> {
  const config = ConfigService.getConfig('PURCHASE_PENDING_INTAKE_ANDROID')
  const value = await withTimeout(2_000, config, 'The switch for pending payments timed out').catch(() => null)
  return value?.trim().toLowerCase() === 'true'
}

const MAX_DELAY = 128_000

/** Exponential back-off: 4, 8 ... 128 s. */
export function retryLater({ failedRequests }: Purchase): Partial<Purchase> {
  const delay = Math.min(4_000 * 2 ** failedRequests, MAX_DELAY)
  return { sendAt: Date.now() + delay, failedRequests: failedRequests + 1 }
}

/** Milliseconds until the receipt is sent, or undefined if there is nothing to send. Never long, whatever the clock does. */
export function delayOf({ sendAt }: Purchase): number | undefined {
  if (sendAt === null) return undefined
  const delay = sendAt - Date.now()
  return delay > 0 && delay <= MAX_DELAY ? delay : 0
}
export const isDue = (purchase: Purchase): boolean => delayOf(purchase) === 0

const isStored = (report: Promise<boolean>): Promise<boolean> =>
  withTimeout(5_000, report, 'Storing the report of a purchase timed out').catch((error: unknown) => {
    logger.warning('The report of a purchase could not be stored', error)
    return false
  })

/** Sends the receipt and records the verdict. Returns the purchase as it is then, or undefined if another event was faster. */
async function sendReceipt(purchase: Purchase, { report, onResult }: GrantServices): Promise<Purchase | undefined> {
  const { state, user, isAwaited } = purchase
  const isPending = state === 'pending'
  if (isPending) onResult(purchase, 'pending')
  if (isPending && !(await acceptsPendingPayments())) return purchase

  const applyWallet = walletApplier()
  const verdict = await verifyReceipt(purchase)
  // The server only confirms that it knows the receipt. After the payment the app sends it again, for the candy.
  if (isPending && verdict === 'grantedBefore') return changePurchase(purchase, { sendAt: null })
  const isSignedOut = currentUserId() !== user
  if (typeof verdict === 'string' && verdict !== 'grantedBefore') {
    // A deleted account has already been signed out.
    if (isSignedOut && verdict !== 'accountDeleted') {
      onResult(purchase, 'signedOut')
      return purchase
    }
    if (verdict !== 'unknown') {
      const values = { state: stateAfter('rejected', purchase), isAwaited: isPending && isAwaited, sendAt: null }
      const rejected = await changePurchase(purchase, values)
      // After the candy it means a refund, of which the store informs the buyer.
      if (rejected?.state === 'refused' && isAwaited) onResult(purchase, verdict === 'rejected' ? 'refused' : verdict)
      return rejected
    }
    // The candy may be there although the response was lost.
    void refreshWallet()
    const postponed = await changePurchase(purchase, retryLater(purchase))
    if (postponed && !isPending) onResult(purchase, 'paid')
    return postponed
  }

  const settlement = verdict === 'grantedBefore' ? undefined : verdict.settlement
  if (settlement) applyWallet(settlement.wallet)
  else void refreshWallet()
  // Some votes and readings are paid by the balance in the profile.
  void refreshUserInfo()
  // Recorded first: if the app is killed now, the result is lost, but never shown twice.
  const granted = await changePurchase(purchase, {
    state: stateAfter('granted', purchase),
    // A buyer who has signed out sees the result at the next sign-in, when the receipt is sent again.
    isAwaited: isAwaited && isSignedOut,
    sendAt: settlement || isSignedOut ? 0 : null,
    failedRequests: 0,
  })
  if (!granted) return undefined
  if (isSignedOut) onResult(purchase, 'signedOut')
  // Candy that the buyer did not wait for is shown only if it is new.
  else if (isAwaited || settlement?.replayed === false) {
    // For a buyer who waits, a repeated response means that the first one was lost.
    const result = settlement && { settlement: { ...settlement, replayCausedByRetry: settlement.replayed } }
    onResult(purchase, result ?? 'grantedBefore')
  }
  if (!settlement) return granted
  const isReported = await isStored(report(granted, settlement))
  if (granted.isAwaited) return granted
  return changePurchase(granted, isReported ? { sendAt: null } : retryLater(granted))
}

/**
 * Turns a purchase into candy, and then has the store consume it: nothing is consumed before the server has confirmed the
 * candy. Idempotent: if the app is killed at any step, the next start repeats it and nothing is granted twice.
 */
export async function grantCandy(purchase: Purchase, services: GrantServices): Promise<void> {
  const current = isDue(purchase) ? await sendReceipt(purchase, services) : purchase
  if (current?.state !== 'granted') return
  const isConsumed = await services.billing.consume(current.receipt!)
  if (isConsumed) await changePurchase(current, { state: stateAfter('consumed', current) })
}
