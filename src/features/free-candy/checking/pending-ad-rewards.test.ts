import { beforeEach, expect, test, vi } from 'vitest'

import type { AdRewardReference } from '#/models/ad-reward'

import { pendingAdRewards } from './pending-ad-rewards'

const disk = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => disk.get(key) ?? null,
  setItem: (key: string, value: string) => void disk.set(key, value),
  removeItem: (key: string) => void disk.delete(key),
})
beforeEach(() => disk.clear())

const key = 'pending_ad_rewards_v1:someone'
const advert = (id: number): AdRewardReference => ({ type: 'ADMOB_CLAIM', id: String(id) })
const stored = () =>
  (JSON.parse(disk.get(key)!) as { reference: { id: string }; state: string }[]).map(
    ({ reference, state }) => `${reference.id} ${state}`,
  )

test('each reward is written down once, until the server knows that it was shown', async () => {
  await Promise.all([1, 2, 3, 1].map((id) => pendingAdRewards.add('someone', advert(id))))
  await pendingAdRewards.markAckPending('someone', advert(1))
  await pendingAdRewards.add('someone', advert(1))
  expect(stored()).toEqual(['2 pendingDisplay', '3 pendingDisplay', '1 ackPending'])
  await pendingAdRewards.remove('someone', advert(1))
  for (let id = 10; id < 110; id++) await pendingAdRewards.add('someone', advert(id))
  expect([stored().length, stored()[0]]).toEqual([100, '10 pendingDisplay'])
})

test.each([
  ['{}', 'Pending rewards must be a list'],
  ['[7]', 'Invalid pending ad rewards'],
  ['[{"reference":{"type":"ADMOB_CLAIM","id":"1"},"state":"lost"}]', 'Invalid stored ad reward reference'],
  ['[{"reference":{"type":"ADMOB_CLAIM","id":"1"}}]', 'Contract keys differ'],
  ['nonsense', 'JSON'],
])('%s fails once, is put aside, and the next advert can be watched', async (damaged, message) => {
  disk.set(key, damaged)
  await expect(pendingAdRewards.add('someone', advert(1))).rejects.toThrow(message)
  await pendingAdRewards.add('someone', advert(1))
  expect([stored(), disk.get(`${key}:damaged`)]).toEqual([['1 pendingDisplay'], damaged])
})
