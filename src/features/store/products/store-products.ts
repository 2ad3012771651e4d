import { queryOptions } from '@tanstack/react-query'

import { fetchFreshOr } from '#/backend/query-cache'
import { UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { currentUserId } from '#/backend/session'
import { paymentBadgePromotionProvider } from '#/features/campaigns'
import { billing, type StoreProduct } from '#/platform/billing'

import { serverProductsProvider, type Product } from './products'

async function fetchStoreProducts(): Promise<readonly StoreProduct[]> {
  const products = await queryClient.fetchQuery(serverProductsProvider)
  const known = await billing.products(products.map(({ id }) => id.toLowerCase()))
  // What has no price cannot be sold, like what the store does not know.
  const priced = known.filter(({ price }) => price.trim() !== '')
  if (priced.length === 0) throw new Error('No products found in the store')
  return priced
}

/** What the phone's store says of our products, above all their prices. */
export const storeProductsProvider = queryOptions({
  queryKey: ['storeProductsProvider'],
  queryFn: fetchStoreProducts,
  gcTime: UNTIL_SIGN_OUT,
})

export const findStoreProduct = (id: string, known: readonly StoreProduct[]): StoreProduct | undefined =>
  known.find((product) => product.id.toLowerCase() === id.toLowerCase())

/** What the product costs, as the phone's store writes it. */
export const priceLabel = ({ id, price }: Product, known: readonly StoreProduct[]): string =>
  findStoreProduct(id, known)?.price ?? `${price} $`

/** A product as the phone's store last told of it. */
export const cachedStoreProduct = (id: string): StoreProduct | undefined =>
  findStoreProduct(id, queryClient.getQueryData(storeProductsProvider.queryKey) ?? [])

/** Reads anew what the packs give, and the event. What is known stays on screen meanwhile. */
export const refreshOffers = () =>
  Promise.all([
    queryClient.refetchQueries(serverProductsProvider),
    queryClient.refetchQueries(paymentBadgePromotionProvider(currentUserId())),
  ])

/** What a pack gives now, as far as that can be had while somebody waits to buy it; nothing when it is sold no more. */
export async function fetchFreshProduct(product: Product): Promise<Product | undefined> {
  const products = await fetchFreshOr(serverProductsProvider, [product])
  return products.find(({ id }) => id === product.id)
}

/** The same, and then the prices of the phone's store. */
export async function refreshProducts(): Promise<void> {
  await refreshOffers()
  await queryClient.refetchQueries(storeProductsProvider)
}

/** So that the store opens with its products, and with the event that is on. */
export async function preloadProducts(): Promise<void> {
  const userId = currentUserId()
  await Promise.all([
    queryClient.prefetchQuery(storeProductsProvider),
    userId !== null && queryClient.prefetchQuery(paymentBadgePromotionProvider(userId)),
  ])
}
