/*
 * Runs the phone updater against a fake plug-in whose state is the object `phone`. The steps of
 * the test build on each other through that state.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '../testing'

const phone = { next: null as string | null, fetched: ['2'], downloads: [] as string[] }

fakePhone('android', {
  LiveUpdate: {
    getNextBundle: () => ({ bundleId: phone.next }),
    getBlockedBundles: () => ({ bundleIds: ['1'] }),
    getDownloadedBundles: () => ({ bundleIds: phone.fetched }),
    downloadBundle({ bundleId }: { bundleId: string }) {
      // Makes `prepare` reject if it downloads patch 2 again.
      if (phone.fetched.includes(bundleId)) throw new Error('bundle already exists.')
      phone.downloads.push(bundleId)
    },
    setNextBundle: ({ bundleId }: { bundleId: string }) => void (phone.next = bundleId),
  },
})
/**
 * Imported dynamically because a static import would be hoisted above `fakePhone` and run before
 * the fake exists.
 */
const { updater } = await import('./phone')

test('a blocked patch is not installed, and a downloaded one is not downloaded again', async () => {
  const prepare = (number: number) => updater.prepare({ number, url: 'https://quorvi.test/patch', signature: 'ours' })
  await prepare(1)
  expect(await updater.next()).toBeNull()
  await prepare(2)
  expect(await updater.next()).toBe(2)
  await prepare(3)
  expect([await updater.next(), phone.downloads]).toEqual([3, ['3']])
})
