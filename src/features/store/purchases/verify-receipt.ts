import { BackendError, invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

import type { QueuedReceipt } from './receipt-queue'

/** What the server says of a receipt; "open" when it has not said anything final. */
type Verdict = { readonly settlement: PurchaseSettlementResultModel } | 'grantedBefore' | 'refused' | 'open'

interface VerificationResult {
  readonly verdict: Verdict
  /** The server will never say otherwise. */
  readonly isFinal?: boolean
  /** It has heard of the receipt before, and does not say that there was candy for it. */
  readonly isDisputed?: boolean
}

const attempts: Readonly<Record<string, number>> = { production: 3, sandbox: 5 }
const patience = 30_000

const requestOf = (written: QueuedReceipt) => ({
  receipt: written.receipt,
  platform: written.platform,
  productId: written.productId,
  user_id: written.user_id,
  environment: written.environment,
  format: written.format,
  client_trace_id: written.client_trace_id,
  parser_capabilities: ['purchase_revenue_v1'],
  ...(written.client_observed_currency && { client_observed_currency: written.client_observed_currency }),
})

/** Whether there was candy for a receipt that the server knows. Older answers say it in words alone. */
function readGrantConfirmed(body: unknown): boolean {
  if (!isJsonObject(body)) return false
  if (typeof body.grant_confirmed === 'boolean') return body.grant_confirmed
  return body.code === 'DUPLICATE_RECEIPT' && !JSON.stringify(body.message ?? '').includes('실패')
}

/** What a failed request says; nothing when it is worth another try. */
function readFailure(error: unknown): VerificationResult | undefined {
  // The answer came, and cannot be read: asked again it would be the same.
  if (!(error instanceof BackendError)) return { verdict: 'open' }
  if (error.status === 409) {
    return readGrantConfirmed(error.body) ? { verdict: 'grantedBefore' } : { verdict: 'open', isDisputed: true }
  }
  if ([400, 403, 422].includes(error.status)) return { verdict: 'refused', isFinal: error.status === 422 }
  // The session is over, and was renewed in vain.
  return error.status === 401 ? { verdict: 'open' } : undefined
}

/** The candy is there, but the answer has no amounts: its form is from before the settlements. */
const isLegacySuccess = (answer: unknown) =>
  isJsonObject(answer) && answer.success === true && answer.contract_version !== 'wallet.v1'

async function requestVerification(written: QueuedReceipt): Promise<VerificationResult> {
  const body = requestOf(written)
  const most = attempts[written.environment] ?? 3
  for (let attempt = 1; attempt <= most; attempt++) {
    if (attempt > 1) await pause(2_000 * (attempt - 1))
    // Whoever is signed in gets the candy, so each request looks anew who that is.
    if (currentUserId() !== written.user_id) break
    try {
      const answer = await invokeFunction('verify-receipt-v2', { body, timeout: patience })
      if (isLegacySuccess(answer)) return { verdict: 'grantedBefore' }
      const settlement = PurchaseSettlementResultModel.fromJson(answer)
      return { verdict: { settlement: { ...settlement, replayCausedByRetry: settlement.replayed && attempt > 1 } } }
    } catch (error) {
      logger.warning(`A receipt was not settled (attempt ${attempt} of ${most})`, error)
      const answer = readFailure(error)
      if (answer) return answer
    }
  }
  return { verdict: 'open' }
}

/** Has the server check a receipt and give the candy. A known receipt without a grant is asked about once more. */
export async function verifyReceipt(written: QueuedReceipt): Promise<VerificationResult> {
  const answer = await requestVerification(written)
  if (!answer.isDisputed) return answer
  const { client_observed_currency: _, ...again } = written
  const second = await requestVerification({ ...again, client_trace_id: `reverify-${Date.now()}` })
  if (typeof second.verdict === 'string') return answer
  const { settlement } = second.verdict
  return { verdict: { settlement: { ...settlement, replayCausedByRetry: settlement.replayed } } }
}
