/*
 * Checks the online status of a fake Android phone with a stubbed `fetch`, changing the connection
 * type and the backend's answer between the checks.
 */
import { expect, test, vi } from 'vitest'

import configuration from '../../../config/local.json'
import { loadEnvironment } from '../environment'
import { fakePhone } from '../testing'
import { checkOnlineStatus } from './index'

test('a phone with a connection is online if the backend responds, even if `connected` is false', async () => {
  loadEnvironment(JSON.stringify(configuration))
  let connectionType = 'wifi'
  fakePhone('android', { Network: { getStatus: () => ({ connected: false, connectionType }) } })
  const request = vi.fn(async () => new Response())
  vi.stubGlobal('fetch', request)
  expect(await checkOnlineStatus()).toBe(true)
  request.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  expect(await checkOnlineStatus()).toBe(false)
  connectionType = 'none'
  expect(await checkOnlineStatus()).toBe(false)
  // Three checks make two requests: with the type 'none' the last one ends before `fetch`.
  expect(request).toHaveBeenCalledTimes(2)
})
