/*
 * Checks against the test backend how the store's products are refetched, with the network working
 * and cut.
 */
import { expect, test } from 'vitest'

import { openTestBackend, signInAs } from '#/backend/testing'

import { cachedStoreProduct, fetchFreshProduct, preloadProducts, refreshOffers } from './store-products'

const { network } = await openTestBackend()

test('fetchFreshProduct returns undefined for a removed product, and the old one without a network', async () => {
  await signInAs('poor@fans.test')
  const offered = { id: 'STAR500', price: '5.49', starCandy: 1n, bonusStarCandy: 0n, description: null }
  // The offer claims 1 candy, so 500 proves that the answer came from the backend.
  expect(await fetchFreshProduct(offered)).toMatchObject({ starCandy: 500n })
  expect(await fetchFreshProduct({ ...offered, id: 'STAR600' })).toBeUndefined()
  network.isCut = true
  // The very same object comes back, because it is the fallback list's only entry.
  expect(await fetchFreshProduct(offered)).toBe(offered)
})

test('refreshOffers also loads the prices of the app store if they could not be loaded before', async () => {
  network.isCut = true
  // Resolves even without a network, since prefetchQuery swallows errors.
  await preloadProducts()
  network.isCut = false
  await refreshOffers()
  expect(cachedStoreProduct('STAR500')?.price).toBe('₩7,500')
})
