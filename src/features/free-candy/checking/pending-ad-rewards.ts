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
    /** The person has not been told yet, or the server has not heard that they were. */
    state: enumeration(['pendingDisplay', 'ackPending']),
  },
  { prepare: ensureExactContractKeys },
)
type StoredAdRewardReference = RecordOf<typeof StoredAdRewardReference>
type Rewards = readonly StoredAdRewardReference[]

const maxRewards = 100
const keyOf = (owner: string) => `pending_ad_rewards_v1:${owner}`

function readEntry(entry: JsonObject): StoredAdRewardReference {
  try {
    return StoredAdRewardReference.fromJson(entry)
  } catch (cause) {
    throw cause instanceof ContractError ? cause : new ContractError('Invalid stored ad reward reference', { cause })
  }
}

function readAll(text: string): Rewards {
  const stored: unknown = JSON.parse(text)
  if (!Array.isArray(stored)) throw new ContractError('Pending rewards must be a list')
  if (!stored.every(isJsonObject)) throw new ContractError('Invalid pending ad rewards')
  return stored.map(readEntry)
}

/** What cannot be read is put aside and fails this once; the next change starts anew. */
async function read(key: string): Promise<Rewards> {
  const text = await globalStorage.loadData(key, '[]')
  try {
    return readAll(text!)
  } catch (error) {
    await globalStorage.saveData(`${key}:damaged`, text!)
    await globalStorage.removeData(key)
    throw error
  }
}

const change = (owner: string, edit: (rewards: Rewards) => Rewards): Promise<void> =>
  withLock(keyOf(owner), async () => {
    const rewards = edit(await read(keyOf(owner))).slice(-maxRewards)
    await globalStorage.saveData(keyOf(owner), JSON.stringify(rewards.map(StoredAdRewardReference.toJson)))
  })

const without = (rewards: Rewards, reference: AdRewardReference) =>
  rewards.filter((one) => !AdRewardReference.equals(one.reference, reference))

/** The rewards of each person that the server may still grant, or does not know yet to have been shown. */
export const pendingAdRewards = {
  /** Comes before the advert is shown, and stops it by failing. */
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
