import { isJsonObject, type JsonObject } from '#/core/json'
import { ContractError, ensureExactContractKeys } from '#/core/money'
import { enumeration, record, type RecordOf } from '#/core/record'
import { withLock } from '#/core/with-lock'
import { AdRewardReference } from '#/models/ad-reward'
import { globalStorage } from '#/platform/preferences'

const StoredAdRewardReference = record(
  'StoredAdRewardReference',
  {
    reference: AdRewardReference,
    /**
     * - `pendingDisplay`: the reward was not shown yet
     * - `ackPending`: it was shown or denied, and the server has not confirmed `acknowledge_ad_reward`
     */
    state: enumeration(['pendingDisplay', 'ackPending']),
  },
  { prepare: ensureExactContractKeys },
)
type StoredAdRewardReference = RecordOf<typeof StoredAdRewardReference>
type Rewards = readonly StoredAdRewardReference[]

const MAX_REWARDS = 100
const keyOf = (owner: string) => `pending_ad_rewards_v1:${owner}`

function parseEntry(entry: JsonObject): StoredAdRewardReference {
  try {
    return StoredAdRewardReference.fromJson(entry)
  } catch (cause) {
    throw cause instanceof ContractError ? cause : new ContractError('Invalid stored ad reward reference', { cause })
  }
}

function parseRewards(text: string): Rewards {
  const stored: unknown = JSON.parse(text)
  if (!Array.isArray(stored)) throw new ContractError('Pending rewards must be a list')
  if (!stored.every(isJsonObject)) throw new ContractError('Invalid pending ad rewards')
  return stored.map(parseEntry)
}

/** If the stored list is invalid, moves it to another key and throws. The next call starts with an empty list. */
async function load(key: string): Promise<Rewards> {
  const text = await globalStorage.loadData(key, '[]')
  try {
    return parseRewards(text!)
  } catch (error) {
    await globalStorage.saveData(`${key}:damaged`, text!)
    await globalStorage.removeData(key)
    throw error
  }
}

const change = (owner: string, edit: (rewards: Rewards) => Rewards): Promise<void> =>
  withLock(keyOf(owner), async () => {
    const rewards = edit(await load(keyOf(owner))).slice(-MAX_REWARDS)
    await globalStorage.saveData(keyOf(owner), JSON.stringify(rewards.map(StoredAdRewardReference.toJson)))
  })

const without = (rewards: Rewards, reference: AdRewardReference) =>
  rewards.filter((one) => !AdRewardReference.equals(one.reference, reference))

/** Stores each user's rewards from before the ad is shown until the server has received the acknowledgement. */
export const pendingAdRewards = {
  /** Call it before the ad is shown. If it rejects, the ad must not be shown. */
  add: (owner: string, reference: AdRewardReference): Promise<void> =>
    change(owner, (rewards) =>
      rewards.some((one) => AdRewardReference.equals(one.reference, reference))
        ? rewards
        : [...rewards, { reference, state: 'pendingDisplay' }],
    ),
  markAckPending: (owner: string, reference: AdRewardReference): Promise<void> =>
    change(owner, (rewards) => [...without(rewards, reference), { reference, state: 'ackPending' }]),
  remove: (owner: string, reference: AdRewardReference): Promise<void> =>
    change(owner, (rewards) => without(rewards, reference)),
}
