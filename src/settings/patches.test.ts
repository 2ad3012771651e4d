/*
 * Runs `downloadPatch` with a real query to the test backend and a fake updater. Preparing or
 * dropping a patch changes only `phone.next`, so `isPatchWaiting` compares it with the running
 * patch 3.
 */
import { expect, test, vi } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import type { Patch } from '#/platform/updates'

import { isPatchWaiting, downloadPatch } from './patches'

const phone = { current: 3 as number | null, next: 3 as number | null }
const prepare = vi.fn(async ({ number }: Patch) => void (phone.next = number))
const dropPatch = async () => void (phone.next = null)
vi.mock('#/platform/updates', () => ({
  updater: async () => ({ current: async () => phone.current, next: async () => phone.next, prepare, dropPatch }),
}))

const { world } = await openTestBackend()

test('downloads the latest patch for this version, and drops it when the backend no longer offers it', async () => {
  const release = { version: '1.1.0', force_version: '1.0.0', url: 'https://store.test' }
  const offer = async (patch?: object) => {
    // Without a patch, `JSON.stringify` omits the undefined key, so the stored offer has no
    // `patch` at all.
    await world.database.rows('update version set android = $1', [JSON.stringify({ ...release, patch })])
    await downloadPatch()
    return isPatchWaiting()
  }
  const patch = { number: 4, version: '1.0.0', url: 'https://patches.test/4.zip', signature: 'ours' }
  // The patch is for another version than the installed one, so next stays 3.
  expect(await offer({ ...patch, version: '1.1.0' })).toBe(false)
  await expect(offer({ ...patch, signature: null })).rejects.toThrow('signature')
  expect(await offer(patch)).toBe(true)
  // Patch 4 is already next, so this must not add a second call of `prepare`.
  await downloadPatch()
  expect(prepare.mock.calls).toMatchObject([[{ number: 4, url: patch.url, signature: 'ours' }]])
  await offer()
  expect(phone.next).toBeNull()
})
