/*
 * Runs `pendingAdRewards` on an in-memory `localStorage` and reads the stored JSON back, to check
 * order, states, the limit and what happens to damaged lists.
 */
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

const key = 'pending_ad_rewards_v1:viewer'
const reward = (id: number): AdRewardReference => ({ type: 'ADMOB_CLAIM', id: String(id) })
const stored = () =>
  (JSON.parse(disk.get(key)!) as { reference: { id: string }; state: string }[]).map(
    ({ reference, state }) => `${reference.id} ${state}`,
  )

test('stores each reward once, until it is removed, and at most 100', async () => {
  // The four calls overlap. The lock in `change` keeps each load and save together; without it,
  // one call could overwrite the reward of another.
  await Promise.all([1, 2, 3, 1].map((id) => pendingAdRewards.add('viewer', reward(id))))
  await pendingAdRewards.markAckPending('viewer', reward(1))
  // Already stored, so this must not reset the state. Reward 1 is last because `markAckPending`
  // removes it and appends it again.
  await pendingAdRewards.add('viewer', reward(1))
  expect(stored()).toEqual(['2 pendingDisplay', '3 pendingDisplay', '1 ackPending'])
  await pendingAdRewards.remove('viewer', reward(1))
  // Rewards 2 and 3 are still stored, so 100 more make 102, and the two oldest are dropped.
  for (let id = 10; id < 110; id++) await pendingAdRewards.add('viewer', reward(id))
  expect([stored().length, stored()[0]]).toEqual([100, '10 pendingDisplay'])
})

// A missing key keeps its own `ContractError`, while an unknown state is wrapped in a general one.
test.each([
  ['{}', 'Pending rewards must be a list'],
  ['[7]', 'Invalid pending ad rewards'],
  ['[{"reference":{"type":"ADMOB_CLAIM","id":"1"},"state":"lost"}]', 'Invalid stored ad reward reference'],
  ['[{"reference":{"type":"ADMOB_CLAIM","id":"1"}}]', 'Contract keys differ'],
  ['nonsense', 'JSON'],
])(
  'the invalid list %s fails once, is moved to another key, and the next reward can be stored',
  async (damaged, message) => {
    disk.set(key, damaged)
    await expect(pendingAdRewards.add('viewer', reward(1))).rejects.toThrow(message)
    await pendingAdRewards.add('viewer', reward(1))
    expect([stored(), disk.get(`${key}:damaged`)]).toEqual([['1 pendingDisplay'], damaged])
  },
)
