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

/** Turns any parse error into a `ContractError`, the only error that callers handle. */
const withContractErrors = <Value>(kind: Field<Value>): Field<Value> => ({
  ...kind,
  fromJson(json) {
    try {
      return kind.fromJson(json)
    } catch (error) {
      throw error instanceof ContractError ? error : new ContractError('Invalid ad reward contract', { cause: error })
    }
  },
})

/** Identifies a reward. Phones store it to ask for the result after a restart. */
export const AdRewardReference = withContractErrors(
  record('AdRewardReference', { type: AdRewardReferenceType, id: text }, { prepare: ensureExactContractKeys }),
)
export type AdRewardReference = RecordOf<typeof AdRewardReference>

export const adRewardKey = ({ type, id }: AdRewardReference): string => `${type}:${id}`

export const AdRewardGrantModel = withContractErrors(
  record(
    'AdRewardGrantModel',
    { id: text, currency: WalletCurrency, amount: walletAmount, grantedAt: dateTime, expiresAt: dateTime },
    { prepare: ensureExactContractKeys },
  ),
)
export type AdRewardGrantModel = RecordOf<typeof AdRewardGrantModel>

export const AdRewardStatusModel = withContractErrors(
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

/** Throws if the status belongs to another reward, because then it must not be applied. */
export function ensureStatusOf(reference: AdRewardReference, status: AdRewardStatusModel): AdRewardStatusModel {
  if (AdRewardReference.equals(reference, status.reference)) return status
  throw new ContractError('Ad reward status reference mismatch')
}

/** The server's signed promise of a reward for watching an ad of one network. */
const claim = (name: string, type: AdRewardReferenceType) =>
  withContractErrors(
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

/** The response to a view of one of our own short videos. */
export const InternalShortformViewResponse = withContractErrors(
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
        // Parsed here too: an exception of `prepare` is not wrapped, so that its message names the wrong keys.
        if (json.reward) AdRewardStatusModel.fromJson(json.reward)
        return json
      },
    },
  ),
)
export type InternalShortformViewResponse = RecordOf<typeof InternalShortformViewResponse>
