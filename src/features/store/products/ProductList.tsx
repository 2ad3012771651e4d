/*
 * Lists the products for sale, each with its reward, its price and a button that starts
 * buyProduct. Two queries feed it: the server decides which products appear and in which order,
 * and the app store supplies their prices. The promotion adds the event's bonus to each row, and
 * the purchase progress decides which buttons work and which show that they are loading.
 */
import { useQuery } from '@tanstack/react-query'

import { usePaymentBadgePromotion } from '#/features/campaigns'
import { useTexts } from '#/l10n'
import { useIsStillVisible } from '#/navigation'
import { StoreListTile } from '#/ui/controls/StoreListTile'
import { FailedPart } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { CandyBoostBadge } from '../boost/CandyBoostBadge'
import { buyProduct } from '../buy-product'
import { productKey, purchaseProgressProvider } from '../purchases/progress'
import { ProductImage } from './ProductImage'
import { serverProductsProvider } from './products'
import { purchaseRewardPreview } from './reward-preview'
import { RewardBreakdown } from './RewardBreakdown'
import { findStoreProduct, priceLabel, refreshOffers, storeProductsProvider } from './store-products'

export function ProductList() {
  const t = useTexts()
  const server = useQuery(serverProductsProvider)
  const store = useQuery(storeProductsProvider)
  const promotion = usePaymentBadgePromotion()
  const { isReady, phases } = purchaseProgressProvider()
  const isStillSeen = useIsStillVisible()

  // Both lists are needed before a row can be drawn. The skeleton shows while either query is
  // fetching, also during a retry, and the failure only once neither is. Data that is already
  // cached skips this branch, so a refetch in the background leaves the list on screen.
  if (!server.data || !store.data) {
    if (server.isFetching || store.isFetching) return <ProductSkeleton />
    return <FailedPart message={t.loadProductsFailed} onRetry={() => void refreshOffers()} />
  }
  const known = store.data
  // Calculated before the rows, because each tile gets the labels of all products as well as its
  // own. The order matches server.data, so a row finds its label by index.
  const labels = server.data.map((product) => priceLabel(product, known))
  return (
    <>
      <ul>
        {server.data.map((product, index) => {
          const { id, starCandy } = product
          // A bonus above zero with a null multiplier still gets a badge: at 2500 basis points,
          // 120 candies bring 30 more, and the badge says "Event" instead of a percentage.
          const preview = purchaseRewardPreview(product, promotion)
          // Undefined if the app store does not have the product. The row then still shows our
          // price in dollars, but gets no onPressed, so buyProduct is never called without a store
          // product.
          const storeProduct = findStoreProduct(id, known)
          return (
            <StoreListTile
              key={id}
              leading={<ProductImage starCandy={starCandy} className="h-48 w-96" />}
              leadingWidth={96}
              title={id}
              badge={
                preview.promotionBonus > 0n && <CandyBoostBadge multiplierTenths={preview.displayMultiplierTenths} />
              }
              subtitle={<RewardBreakdown preview={preview} />}
              actionLabel={labels[index]!}
              allLabels={labels}
              onPressed={
                storeProduct && isReady ? () => void buyProduct(product, storeProduct, isStillSeen) : undefined
              }
              isLoading={phases[productKey(id)] !== undefined}
              loadingLabel={t.charging}
              className="min-h-72 border-b border-grey-200 py-10"
            />
          )
        })}
      </ul>
      <p className="text-12/18 text-grey-700">{t.priceIncludesVat}</p>
      {/* Over the list, which must not move when its buttons come back to life. */}
      {!isReady && (
        <p
          role="status"
          className="sticky bottom-8 self-center rounded-20 bg-grey-900 px-16 py-8 text-12/18 text-white"
        >
          {t.initializing}
        </p>
      )}
    </>
  )
}

/**
 * The rows share their minimum height and the size of their picture with the real tiles, so that
 * little moves when the products arrive.
 */
const ProductSkeleton = () => (
  <div aria-busy>
    {[1, 2, 3, 4, 5].map((row) => (
      <div key={row} className="flex min-h-72 items-center gap-16 border-b border-grey-200">
        <ShimmerLoading className="h-48 w-96 rounded-8" />
        <span className="grid grow gap-8">
          <ShimmerLoading className="h-18 w-80 rounded-4" />
          <ShimmerLoading className="h-16 w-100 rounded-4" />
        </span>
        <ShimmerLoading className="h-48 w-96 rounded-12" />
      </div>
    ))}
  </div>
)
