/*
 * Checks that links arriving from outside open pages on the vote stack, and that links leading
 * nowhere are reported instead. The tests share one phone, one stack and one callback, and must
 * run in order: the first installs the handler and leaves the three pages that the second counts.
 */
import { expect, test, vi } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import { Environment, loadEnvironment } from '#/platform/environment'
import { createBranchLink } from '#/platform/links/short-links'
import { fakePhone } from '#/platform/testing'

import { navigationInfoProvider } from '.'
import { handleAppLinks } from './app-links'

await openTestBackend()
const app = { ...(Environment.config.app as object), app_link_prefix: 'https://quorvi.test' }
loadEnvironment(JSON.stringify({ ...Environment.config, app }))
const shared = await createBranchLink('A vote', 'https://quorvi.test/vote/detail/3')

vi.stubGlobal('location', { hash: '' })
const { sendEvent, retainEvent } = fakePhone('android', {
  App: {},
  CapacitorHttp: {
    async request({ url }: { url: string }) {
      const response = await fetch(url)
      return { status: response.status, headers: Object.fromEntries(response.headers), data: await response.json() }
    },
  },
})

const onLost = vi.fn()

test('a link from another app opens its page, also if it has started the app', async () => {
  const pages = () => navigationInfoProvider.getState().voteNavigationStack.map(({ args }) => Object.values(args)[0])
  // Sent before the handler exists, as when a link starts the app.
  retainEvent('appUrlOpen', { url: shared })
  await handleAppLinks(onLost)
  sendEvent('appUrlOpen', { url: 'https://quorvi.test/vote/detail/4' })
  // The direct link to 4 lands before the short link to 3, although it was sent later. The
  // undefined stands for the page at the bottom, which has no arguments.
  await expect.poll(pages).toEqual([undefined, 4, 3])
})

test('calls onFailed for a link without a target', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  sendEvent('appUrlOpen', { url: 'quorvi://open?link_click_id=123' })
  await vi.advanceTimersByTimeAsync(0)
  expect(onLost).toHaveBeenCalledTimes(1)
  sendEvent('appUrlOpen', { url: `${new URL(shared).origin}/gone` })
  // Steps the fake clock until the second report arrives, letting pending promises settle in
  // between, so the test does not depend on the exact delay.
  while (onLost.mock.calls.length === 1) await vi.advanceTimersByTimeAsync(1_000)
  expect(navigationInfoProvider.getState().voteNavigationStack).toHaveLength(3)
  vi.useRealTimers()
})
