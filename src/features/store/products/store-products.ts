import { queryOptions } from '@tanstack/react-query'

import { fetchFreshOr } from '#/backend/query-cache'
import { UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { paymentBadgePromotionProvider } from '#/features/campaigns'
import { billing, type StoreProduct } from '#/platform/billing'

import { serverProductsProvider, type Product } from './products'

async function fetchStoreProducts(): Promise<readonly StoreProduct[]> {
  const products = await queryClient.fetchQuery(serverProductsProvider)
  const storeProducts = await billing.products(products.map(({ id }) => id.toLowerCase()))
  // A product without a price cannot be sold.
  const priced = storeProducts.filter(({ price }) => price.trim() !== '')
  if (priced.length === 0) throw new Error('No products found in the store')
  return priced
}

/** Our products as they are registered in the app store, with the prices in the user's currency. */
export const storeProductsProvider = queryOptions({
  queryKey: ['storeProductsProvider'],
  queryFn: fetchStoreProducts,
  gcTime: UNTIL_SIGN_OUT,
})

export const findStoreProduct = (id: string, storeProducts: readonly StoreProduct[]): StoreProduct | undefined =>
  storeProducts.find((product) => product.id.toLowerCase() === id.toLowerCase())

/** Returns the app store's price, or our price in dollars if the store does not have the product. */
export const priceLabel = ({ id, price }: Product, storeProducts: readonly StoreProduct[]): string =>
  findStoreProduct(id, storeProducts)?.price ?? `${price} $`

export const cachedStoreProduct = (id: string): StoreProduct | undefined =>
  findStoreProduct(id, queryClient.getQueryData(storeProductsProvider.queryKey) ?? [])

/** The app store is asked for the prices of our products, so these come first. */
async function refreshPrices(): Promise<void> {
  await queryClient.refetchQueries(serverProductsProvider)
  await queryClient.refetchQueries(storeProductsProvider)
}

/** Refetches our products, the app store's prices and the event. The cached ones stay on screen until then. */
export const refreshOffers = () =>
  Promise.all([refreshPrices(), queryClient.refetchQueries(paymentBadgePromotionProvider(currentUserId()))])

/**
 * Refetches a product before the user buys it. Returns undefined if it is no longer for sale, and the given
 * product if the request fails or times out.
 */
export async function fetchFreshProduct(product: Product): Promise<Product | undefined> {
  const products = await fetchFreshOr(serverProductsProvider, [product])
  return products.find(({ id }) => id === product.id)
}

/** Prefetches what the store page shows, so that it opens without a skeleton. */
export async function preloadProducts(): Promise<void> {
  const userId = currentUserId()
  await Promise.all([
    queryClient.prefetchQuery(storeProductsProvider),
    userId !== null && queryClient.prefetchQuery(paymentBadgePromotionProvider(userId)),
  ])
}
