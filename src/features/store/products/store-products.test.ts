import { expect, test } from 'vitest'

import { openTestBackend, signInAs } from '#/backend/testing'

import { fetchFreshProduct } from './store-products'

const { network } = await openTestBackend()

test('fetchFreshProduct returns undefined for a removed product, and the old one without a network', async () => {
  await signInAs('poor@fans.test')
  const offered = { id: 'STAR500', price: '5.49', starCandy: 1n, bonusStarCandy: 0n, description: null }
  expect(await fetchFreshProduct(offered)).toMatchObject({ starCandy: 500n })
  expect(await fetchFreshProduct({ ...offered, id: 'STAR600' })).toBeUndefined()
  network.isCut = true
  expect(await fetchFreshProduct(offered)).toBe(offered)
})
