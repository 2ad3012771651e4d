/*
 * Checks that lazyLoader drops a failed promise but keeps a successful one.
 */
import { expect, test } from 'vitest'

import { lazyLoader } from './lazy-loader'

test('a component that failed to preload is loaded again when it is shown', async () => {
  const Page = () => null
  const attempts = [Promise.reject(new Error('no network')), Promise.resolve(Page)]
  const page = lazyLoader(() => attempts.shift()!)
  expect(await page.preload()).toBe(false)
  expect(await page()).toBe(Page)
  // No attempt is left by now, so this passes only if the promise is shared.
  expect(await page()).toBe(Page)
})
