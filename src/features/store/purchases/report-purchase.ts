import { logger } from '#/core/logger'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import type { StorePurchase } from '#/platform/billing'

/** Tells the reports of a purchase. No service takes events yet: they are only written down. */
export async function reportPurchase(
  { productId, orderId }: StorePurchase,
  { operationId, currency, value }: PurchaseSettlementResultModel,
): Promise<boolean> {
  const event = { transaction_id: orderId ?? `op:${operationId}`, item_id: productId, currency, value }
  logger.info(`The event "purchase": ${JSON.stringify(event)}`)
  return true
}
