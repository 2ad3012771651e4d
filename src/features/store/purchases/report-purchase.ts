import { logPurchase } from '#/analytics/purchase-analytics'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import type { StorePurchase } from '#/platform/billing'

import { cachedStoreProduct } from '../products/store-products'

/** Hands a purchase over to the reports; false when they could not keep it. */
export async function reportPurchase(
  { productId, orderId }: StorePurchase,
  { operationId, baseStarAmount, baseBonusAmount, promotion, currency, value }: PurchaseSettlementResultModel,
  clientObservedCurrency: string | null,
): Promise<boolean> {
  const product = cachedStoreProduct(productId)
  const result = await logPurchase({
    storeProductId: productId,
    transactionId: orderId ?? null,
    operationId,
    baseAmount: Number(baseStarAmount),
    bonusAmount: Number(baseBonusAmount + (promotion?.promoBonusAmount ?? 0n)),
    settlement: { currency, value },
    ...(product && { catalogue: { currency: product.currencyCode, value: product.rawPrice } }),
    clientObservedCurrency,
  })
  return result !== 'failed'
}
