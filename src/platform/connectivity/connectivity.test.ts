import { expect, test, vi } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import { checkOnlineStatus } from './index'

test('a phone with a connection is online when the backend answers, whatever Google says', async () => {
  loadEnvironment(JSON.stringify(configuration))
  let connectionType = 'wifi'
  fakePhone('android', { Network: { getStatus: () => ({ connected: false, connectionType }) } })
  const ask = vi.fn(async () => new Response())
  vi.stubGlobal('fetch', ask)
  expect(await checkOnlineStatus()).toBe(true)
  ask.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  expect(await checkOnlineStatus()).toBe(false)
  connectionType = 'none'
  expect(await checkOnlineStatus()).toBe(false)
  expect(ask).toHaveBeenCalledTimes(2)
})
