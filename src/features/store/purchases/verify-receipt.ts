import { BackendError, invokeFunction, isAccountDeleted, isRejected } from '#/backend'
import { currentUserId } from '#/backend/session'
import { sha256 } from '#/core/hex'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

import { paymentEnvironment } from './payment-environment'
import type { Purchase } from './purchase'

/** What the server says of a receipt. "unknown": nothing final. */
export type Verdict =
  | { readonly settlement: PurchaseSettlementResultModel }
  | 'grantedBefore'
  | 'rejected'
  | 'accountDeleted'
  | 'unknown'

const MAX_ATTEMPTS = { production: 3, sandbox: 5 }
const TIMEOUT = 30_000

/** Whether the candy for a known receipt was granted. Older servers say so only in a message. */
function isGrantConfirmed(body: unknown): boolean {
  if (!isJsonObject(body)) return false
  if (typeof body.grant_confirmed === 'boolean') return body.grant_confirmed
  return body.code === 'DUPLICATE_RECEIPT' && !JSON.stringify(body.message ?? '').includes('실패')
}

/** The verdict in an error, "disputed" for a known receipt without a grant, or undefined if a retry can help. */
function verdictOf(error: unknown): Verdict | 'disputed' | undefined {
  // An unreadable response would be the same again.
  if (!(error instanceof BackendError)) return 'unknown'
  if (error.status === 409) return isGrantConfirmed(error.body) ? 'grantedBefore' : 'disputed'
  if (isAccountDeleted(error)) return 'accountDeleted'
  if ([400, 403, 422].includes(error.status) && isRejected(error)) return 'rejected'
  // The session was refreshed in vain.
  return error.status === 401 ? 'unknown' : undefined
}

/** The form of responses from before the settlements, without amounts. */
const isLegacySuccess = (response: unknown) =>
  isJsonObject(response) && response.success === true && response.contract_version !== 'wallet.v1'

async function request(body: object, userId: string | null, maxAttempts: number): Promise<Verdict | 'disputed'> {
  for (let attempt = 1; attempt <= maxAttempts; attempt++) {
    if (attempt > 1) await pause(2_000 * (attempt - 1))
    // The access token is the signed-in user's, so each attempt checks who that is.
    if (currentUserId() !== userId) break
    try {
      const response = await invokeFunction('verify-receipt-v2', { body, timeout: TIMEOUT })
      if (isLegacySuccess(response)) return 'grantedBefore'
      return { settlement: PurchaseSettlementResultModel.fromJson(response) }
    } catch (error) {
      logger.warning(`verify-receipt-v2 failed (attempt ${attempt}/${maxAttempts})`, error)
      const verdict = verdictOf(error)
      if (verdict) return verdict
    }
  }
  return 'unknown'
}

/** Has the server check a receipt and grant the candy: once, however often the receipt is sent. */
export async function verifyReceipt({ receipt, product, user, currency }: Purchase): Promise<Verdict> {
  const environment = await paymentEnvironment()
  const body = {
    receipt,
    platform: 'android',
    productId: product,
    user_id: user,
    environment,
    format: 'google_play',
    client_trace_id: `android-${await sha256(receipt!)}`,
    parser_capabilities: ['purchase_revenue_v1'],
  }
  const attempts = MAX_ATTEMPTS[environment]
  const verdict = await request({ ...body, ...(currency && { client_observed_currency: currency }) }, user, attempts)
  if (verdict !== 'disputed') return verdict
  const again = await request({ ...body, client_trace_id: `reverify-${Date.now()}` }, user, attempts)
  return typeof again === 'object' ? again : 'unknown'
}
