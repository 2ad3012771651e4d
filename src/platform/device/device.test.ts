import { afterEach, expect, test, vi } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import { clearPictureCache } from './index'

afterEach(() => vi.unstubAllGlobals())

test('an iPhone, which has no plug-in for it, has the pictures forgotten by their server', async () => {
  loadEnvironment(JSON.stringify(configuration))
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string) => void asked.push(address))
  fakePhone('ios', {})
  await clearPictureCache()
  expect(asked).toEqual([`${configuration.storage.cdn_url}/forget`])
})
