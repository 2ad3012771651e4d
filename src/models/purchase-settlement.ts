/*
 * Parses the server's answer to a purchase and rejects it if its parts contradict each other.
 * `prepare` first checks the keys, the contract version and the promotion, and only then are the
 * fields parsed, including the wallet. Two more fields have no JSON key, because this device sets
 * them after parsing.
 */
import { isJsonObject } from '#/core/json'
import { ContractError, ensureContractKeys, ensureExactContractKeys, revenueValue, walletAmount } from '#/core/money'
import { bool, enumeration, nullable, record, text, withDefault, type RecordOf } from '#/core/record'
import { WalletSummaryModel } from '#/models/wallet-summary'

/**
 * A state outside this list is an error, so a new state of the server must be added here first.
 */
export const PurchasePromotionState = enumeration(
  ['PENDING_TIME', 'ELIGIBLE', 'INELIGIBLE', 'GRANTED', 'REJECTED', 'CANCELLED_BY_REFUND'],
  'Unknown purchase promotion state: ',
)
export type PurchasePromotionState = RecordOf<typeof PurchasePromotionState>

/** Whether an event has added candy to the purchase. */
export const PurchasePromotionResultModel = record(
  'PurchasePromotionResultModel',
  {
    resolutionId: text,
    state: PurchasePromotionState,
    campaignVersionId: nullable(text),
    promoBonusAmount: walletAmount,
    domainCode: nullable(text),
  },
  { prepare: ensureExactContractKeys },
)
export type PurchasePromotionResultModel = RecordOf<typeof PurchasePromotionResultModel>

/**
 * Ties the state to the other two fields. PENDING_TIME needs its one domain code, and the other
 * states need null.
 */
function checkPromotion({ state, domainCode, promoBonusAmount }: PurchasePromotionResultModel): void {
  if (state === 'PENDING_TIME') {
    if (domainCode !== 'PROMO_REVIEW_REQUIRED') throw new ContractError('PENDING_TIME requires PROMO_REVIEW_REQUIRED')
  } else if (domainCode !== null) {
    throw new ContractError('Only PENDING_TIME may carry domain_code')
  }
  // GRANTED with 50n passes and ELIGIBLE with 50n fails. PENDING_TIME reaches this check too, so
  // its amount must be 0n.
  if (state !== 'GRANTED' && promoBonusAmount !== 0n) {
    throw new ContractError('Only GRANTED may carry promotion amount')
  }
}

/**
 * JSON keys that the server may leave out. The other keys passed to `prepare` are required.
 */
const optionalKeys = ['currency', 'value']

/** The server's response to a purchase: the candy granted and the user's new balances. */
export const PurchaseSettlementResultModel = record(
  'PurchaseSettlementResultModel',
  {
    contractVersion: text,
    operationId: text,
    replayed: bool,
    baseStarAmount: walletAmount,
    baseBonusAmount: walletAmount,
    promotion: nullable(PurchasePromotionResultModel),
    wallet: WalletSummaryModel,
    currency: nullable(text),
    value: nullable(revenueValue),
    // Set on this device: the server has replayed its response because we retried the request.
    replayCausedByRetry: withDefault(bool, false, { key: null }),
    receiptQueueClientTraceId: nullable(text, { key: null }),
  },
  {
    prepare(json, keys) {
      const requiredKeys = keys.filter((key) => !optionalKeys.includes(key))
      const settlement = ensureContractKeys(json, requiredKeys, optionalKeys)
      if (settlement.contract_version !== 'wallet.v1') throw new ContractError('Unsupported purchase contract_version')
      // The field is nullable, but a response from the server must have a promotion, even when no
      // candy was added.
      if (!isJsonObject(settlement.promotion)) throw new ContractError('Canonical promotion must be an object')
      // The parsed promotion serves only this check. The record parses it again from the returned
      // settlement.
      checkPromotion(PurchasePromotionResultModel.fromJson(settlement.promotion))
      return settlement
    },
  },
)
export type PurchaseSettlementResultModel = RecordOf<typeof PurchaseSettlementResultModel>
