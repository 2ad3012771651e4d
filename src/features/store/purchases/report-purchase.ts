/*
 * Joins the server's settlement of a purchase with the cached catalogue price and the currency the
 * phone observed, and hands them to analytics as one record.
 */
import { logPurchase } from '#/analytics/purchase-analytics'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'

import { cachedStoreProduct } from '../products/store-products'
import type { Purchase } from './purchase'

/** Stores the analytics report of a purchase. Resolves to false if that failed. */
export async function reportPurchase(
  { product: id, orderId, currency: clientObservedCurrency }: Purchase,
  { operationId, baseStarAmount, baseBonusAmount, promotion, currency, value }: PurchaseSettlementResultModel,
): Promise<boolean> {
  const product = cachedStoreProduct(id)
  // Bonus and promotion are added as bigints before conversion: 50n and 20n give 70, and no
  // promotion adds 0n. Without a cached product the catalogue key is left out.
  const result = await logPurchase({
    storeProductId: id,
    transactionId: orderId,
    operationId,
    baseAmount: Number(baseStarAmount),
    bonusAmount: Number(baseBonusAmount + (promotion?.promoBonusAmount ?? 0n)),
    settlement: { currency, value },
    ...(product && { catalogue: { currency: product.currencyCode, value: product.rawPrice } }),
    clientObservedCurrency,
  })
  // A rejection of logPurchase is not turned into false; it reaches the caller.
  return result !== 'failed'
}
