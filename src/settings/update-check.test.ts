/*
 * Checks the path from the backend's version row through the comparison to the result, and the
 * fallback to the cache. The tests share one backend and one storage, so each sets its own offer
 * first.
 */
import { beforeEach, expect, test } from 'vitest'

import { openTestBackend } from '#/backend/testing'

import { runServerUpdateCheck } from './update-check'

const { network, world } = await openTestBackend()

const offer = (version: string, oldest: string, url: string | null = 'https://store.test') =>
  world.database.rows('update version set android = $1', [JSON.stringify({ version, force_version: oldest, url })])

beforeEach(() => {
  network.isCut = false
})

test('compares the installed version, 1.0.0, with the versions in the backend', async () => {
  const statuses: string[] = []
  // 1.0.0 equals the oldest version 1.0, so the second row only recommends the update. In the
  // third it is below 1.0.1, which takes precedence over the latest version.
  for (const [version, oldest] of [
    ['1.0.0', '0.9.0'],
    ['1.1.0', '1.0'],
    ['2.0.0', '1.0.1'],
  ] as const) {
    await offer(version, oldest)
    statuses.push((await runServerUpdateCheck()).status)
  }
  expect(statuses).toEqual(['upToDate', 'updateRecommended', 'updateRequired'])
})

test.each([null, ''])('accepts %j as the URL of the app store', async (url) => {
  await offer('1.0.0', '1.0.0', url)
  expect(await runServerUpdateCheck()).toMatchObject({ status: 'upToDate', url: '' })
})

test('without a network, compares the cached response with the installed version', async () => {
  await offer('1.0.0', '1.0.0')
  await runServerUpdateCheck()
  const stored = localStorage.getItem('check_update_last_info_v1')!
  // Falsifies the cached status, to prove that it is computed again instead of being read from the
  // cache.
  localStorage.setItem('check_update_last_info_v1', stored.replace('upToDate', 'updateRequired'))
  network.isCut = true
  expect(await runServerUpdateCheck()).toMatchObject({ status: 'upToDate', latestVersion: '1.0.0' })
  localStorage.removeItem('check_update_last_info_v1')
  // With nothing cached the check yields null, which becomes this error.
  await expect(runServerUpdateCheck()).rejects.toMatchObject({ kind: 'NetworkError' })
})
