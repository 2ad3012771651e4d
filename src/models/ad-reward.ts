import { ContractError, ensureExactContractKeys, strictInt, walletAmount } from '#/core/money'
import { bool, dateTime, enumeration, nullable, record, text, type Field, type RecordOf } from '#/core/record'
import { WalletCurrency, WalletSummaryModel } from '#/models/wallet-summary'

export const AdRewardReferenceType = enumeration(
  ['PANGLE_CLAIM', 'ADMOB_CLAIM', 'INTERNAL_IMPRESSION'],
  'Unknown ad reference type: ',
)
export type AdRewardReferenceType = RecordOf<typeof AdRewardReferenceType>

export const AdRewardState = enumeration(
  ['PENDING', 'GRANTED', 'DENIED', 'EXPIRED', 'ABANDONED'],
  'Unknown ad reward state: ',
)
export type AdRewardState = RecordOf<typeof AdRewardState>

/** Callers know one kind of failure: whatever else goes wrong while reading becomes a broken contract. */
const guarded = <Value>(kind: Field<Value>): Field<Value> => ({
  ...kind,
  fromJson(json) {
    try {
      return kind.fromJson(json)
    } catch (error) {
      throw error instanceof ContractError ? error : new ContractError('Invalid ad reward contract', { cause: error })
    }
  },
})

/** What a reward is known by, also after a restart. */
export const AdRewardReference = guarded(
  record('AdRewardReference', { type: AdRewardReferenceType, id: text }, { prepare: ensureExactContractKeys }),
)
export type AdRewardReference = RecordOf<typeof AdRewardReference>

export const adRewardKey = ({ type, id }: AdRewardReference): string => `${type}:${id}`

export const AdRewardGrantModel = guarded(
  record(
    'AdRewardGrantModel',
    { id: text, currency: WalletCurrency, amount: walletAmount, grantedAt: dateTime, expiresAt: dateTime },
    { prepare: ensureExactContractKeys },
  ),
)
export type AdRewardGrantModel = RecordOf<typeof AdRewardGrantModel>

export const AdRewardStatusModel = guarded(
  record(
    'AdRewardStatusModel',
    {
      reference: AdRewardReference,
      state: AdRewardState,
      grant: nullable(AdRewardGrantModel),
      wallet: WalletSummaryModel,
      snapshotAt: dateTime,
    },
    { prepare: ensureExactContractKeys },
  ),
)
export type AdRewardStatusModel = RecordOf<typeof AdRewardStatusModel>

/** A status that answers about another reward must not be applied. */
export function ensureStatusOf(reference: AdRewardReference, status: AdRewardStatusModel): AdRewardStatusModel {
  if (AdRewardReference.equals(reference, status.reference)) return status
  throw new ContractError('Ad reward status reference mismatch')
}

/** The server's word that a reward is due once the advert of this network has been watched. */
const claim = (name: string, type: AdRewardReferenceType) =>
  guarded(
    record(
      name,
      { reference: AdRewardReference, platform: text, signedToken: text, expiresAt: dateTime },
      {
        prepare: ensureExactContractKeys,
        check({ reference }) {
          if (reference.type !== type) throw new ContractError(`Expected ${type} reference`)
        },
      },
    ),
  )
export const AdmobClaimModel = claim('AdmobClaimModel', 'ADMOB_CLAIM')
export type AdmobClaimModel = RecordOf<typeof AdmobClaimModel>
export const PangleClaimModel = claim('PangleClaimModel', 'PANGLE_CLAIM')
export type PangleClaimModel = RecordOf<typeof PangleClaimModel>

/** The answer to a view of our own short video. */
export const InternalShortformViewResponse = guarded(
  record(
    'InternalShortformViewResponse',
    {
      ok: bool,
      rewardAdded: strictInt,
      impressionId: text,
      newBonus: nullable(strictInt),
      reward: nullable(AdRewardStatusModel),
    },
    {
      prepare(json, keys) {
        const got = Object.keys(json)
        if (!keys.every((key) => key === 'reward' || got.includes(key)) || !got.every((key) => keys.includes(key))) {
          throw new ContractError(`Invalid internal shortform response keys: {${got.join(', ')}}`)
        }
        // Read ahead, so that wrong keys of the status are told as they are.
        if (json.reward) AdRewardStatusModel.fromJson(json.reward)
        return json
      },
    },
  ),
)
export type InternalShortformViewResponse = RecordOf<typeof InternalShortformViewResponse>
