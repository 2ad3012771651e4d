import { normalizeIso4217Currency } from '#/analytics/outbox/currency'
import { ConfigService } from '#/backend/remote-config'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { refreshUserInfo } from '#/features/account'
import { refreshWallet, walletApplier } from '#/features/wallet'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import type { Billing, StorePurchase } from '#/platform/billing'

import { cachedStoreProduct } from '../products/store-products'
import type { PurchaseOutcome } from './outcome'
import { paymentEnvironment } from './payment-environment'
import { removeReceipt, scheduleReceiptRetry, holdUntilPaid, enqueueReceipt } from './receipt-queue'
import { verifyReceipt } from './verify-receipt'

export interface SettlementServices {
  readonly billing: Billing
  /** Keeps the report of a purchase; false when that was not possible. */
  readonly report: (
    purchase: StorePurchase,
    settlement: PurchaseSettlementResultModel,
    observedCurrency: string | null,
  ) => Promise<boolean>
}

export interface SettleResult {
  readonly outcome: PurchaseOutcome
  /** What is left to do once the person has their candy. Answers whether the product can be sold again. */
  readonly finish?: () => Promise<boolean>
}

async function acceptsPendingPayments(): Promise<boolean> {
  const answer = ConfigService.getConfig('PURCHASE_PENDING_INTAKE_ANDROID')
  const value = await withTimeout(2_000, answer, 'The switch for pending payments was not read').catch(() => null)
  return value?.trim().toLowerCase() === 'true'
}

/**
 * Turns a purchase into candy. Nothing is completed at the store before the server has confirmed the candy, and what
 * is done can be done again: killed at any step, the next start begins anew and nothing counts twice.
 */
export async function settlePurchase(
  purchase: StorePurchase,
  userId: string,
  { billing, report }: SettlementServices,
): Promise<SettleResult> {
  const { receipt, productId } = purchase
  const isPending = purchase.state === 'pending'
  if (isPending && !(await acceptsPendingPayments())) return { outcome: 'pending' }
  const written = await enqueueReceipt({
    receipt,
    productId,
    user_id: userId,
    environment: await paymentEnvironment(),
    client_observed_currency: normalizeIso4217Currency(cachedStoreProduct(productId)?.currencyCode),
    pending_intake: isPending,
  })
  const id = written.client_trace_id
  if (isPending && written.intake_rejected) return { outcome: 'pending' }

  const applyWallet = walletApplier()
  const { verdict, isFinal } = await verifyReceipt(written)
  if (verdict === 'open' || verdict === 'refused') {
    if (!isFinal) await scheduleReceiptRetry(id)
    else await (isPending ? holdUntilPaid(id) : removeReceipt(id))
    // The candy may be there although its answer was lost.
    if (verdict === 'open') void refreshWallet()
    if (isPending) return { outcome: 'pending' }
    return { outcome: verdict === 'open' ? 'unsettled' : 'refused' }
  }
  const settlement = verdict === 'grantedBefore' ? undefined : verdict.settlement
  if (settlement) applyWallet(settlement.wallet)
  else void refreshWallet()
  // Some votes and readings are paid with what the profile tells.
  void refreshUserInfo()

  // Whoever has left meanwhile hears of their candy when they are back: then the receipt is sent once more.
  const isStillSignedIn = currentUserId() === userId
  async function finish(): Promise<boolean> {
    const isReported =
      !settlement || (await reportWithTimeout(report(purchase, settlement, written.client_observed_currency ?? null)))
    if (isStillSignedIn) await (isReported ? removeReceipt(id) : scheduleReceiptRetry(id, true))
    return billing.consume(receipt)
  }
  return { outcome: verdict, finish }
}

const reportWithTimeout = (report: Promise<boolean>): Promise<boolean> =>
  withTimeout(5_000, report, 'The report of a purchase took too long').catch((error: unknown) => {
    logger.warning('The report of a purchase could not be kept yet', error)
    return false
  })
