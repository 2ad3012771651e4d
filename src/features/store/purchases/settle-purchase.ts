import { normalizeIso4217Currency } from '#/analytics/outbox/currency'
import { ConfigService } from '#/backend/remote-config'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'
import { refreshUserInfo } from '#/features/account'
import { refreshWallet, walletApplier } from '#/features/wallet'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import type { Billing, StorePurchase } from '#/platform/billing'

import { knownStoreProduct } from '../products/store-products'
import type { PurchaseOutcome } from './outcome'
import { paymentEnvironment } from './payment-environment'
import { verifyReceipt } from './verify-receipt'
import { forget, postpone, restUntilPaid, writeDown } from './written-receipts'

export interface SettlingServices {
  readonly billing: Billing
  /** Keeps the report of a purchase; false when that was not possible. */
  readonly report: (
    purchase: StorePurchase,
    settlement: PurchaseSettlementResultModel,
    observedCurrency: string | null,
  ) => Promise<boolean>
}

export interface Settled {
  readonly outcome: PurchaseOutcome
  /** What is left to do once the person has their candy. Answers whether the product can be sold again. */
  readonly finish?: () => Promise<boolean>
}

async function takesPendingPayments(): Promise<boolean> {
  const answer = ConfigService.getConfig('PURCHASE_PENDING_INTAKE_ANDROID')
  const value = await withTimeLimit(2_000, answer, 'The switch for pending payments was not read').catch(() => null)
  return value?.trim().toLowerCase() === 'true'
}

/**
 * Turns a purchase into candy. Nothing is completed at the store before the server has confirmed the candy, and what
 * is done can be done again: killed at any step, the next start begins anew and nothing counts twice.
 */
export async function settlePurchase(
  purchase: StorePurchase,
  userId: string,
  { billing, report }: SettlingServices,
): Promise<Settled> {
  const { receipt, productId } = purchase
  const isPending = purchase.state === 'pending'
  if (isPending && !(await takesPendingPayments())) return { outcome: 'pending' }
  const written = await writeDown({
    receipt,
    productId,
    user_id: userId,
    environment: await paymentEnvironment(),
    client_observed_currency: normalizeIso4217Currency(knownStoreProduct(productId)?.currencyCode),
    pending_intake: isPending,
  })
  const id = written.client_trace_id
  if (isPending && written.intake_rejected) return { outcome: 'pending' }

  const applyWallet = walletApplier()
  const { verdict, isFinal } = await verifyReceipt(written)
  if (verdict === 'open' || verdict === 'refused') {
    if (!isFinal) await postpone(id)
    else await (isPending ? restUntilPaid(id) : forget(id))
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
  const isHeard = currentUserId() === userId
  async function finish(): Promise<boolean> {
    const isReported =
      !settlement || (await isKept(report(purchase, settlement, written.client_observed_currency ?? null)))
    if (isHeard) await (isReported ? forget(id) : postpone(id, true))
    return billing.complete(receipt)
  }
  return { outcome: verdict, finish }
}

const isKept = (report: Promise<boolean>): Promise<boolean> =>
  withTimeLimit(5_000, report, 'The report of a purchase took too long').catch((error: unknown) => {
    logger.warning('The report of a purchase could not be kept yet', error)
    return false
  })
