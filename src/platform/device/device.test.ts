/*
 * Checks which way the image cache is cleared on a phone without the plug-in, by recording the
 * URLs passed to a stubbed `fetch`.
 */
import { afterEach, expect, test, vi } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import { clearPictureCache } from './index'

afterEach(() => vi.unstubAllGlobals())

test('an iPhone has no plug-in for the image cache and clears it by a request to the image server', async () => {
  loadEnvironment(JSON.stringify(configuration))
  const requests: string[] = []
  vi.stubGlobal('fetch', async (url: string) => void requests.push(url))
  // No plug-ins at all, so `clearPictureCache` must choose the browser's implementation.
  fakePhone('ios', {})
  await clearPictureCache()
  expect(requests).toEqual([`${configuration.storage.cdn_url}/forget`])
})
