import type { DateTime } from '#/core/date-time'
import { adRewardKey, type AdRewardStatusModel, type InternalShortformViewResponse } from '#/models/ad-reward'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import { balanceOf, type WalletCurrency } from '#/models/wallet-summary'

/** The source of a part of the amount: the product itself or an active event. */
export type CandyRewardPartKind = 'productBonus' | 'eventBonus'

export interface CandyRewardReceiptPart {
  readonly kind: CandyRewardPartKind
  readonly amount: bigint
}

export interface CandyRewardReceiptItem {
  readonly currency: WalletCurrency
  readonly grantedAmount: bigint
  readonly balanceAfter?: bigint
  readonly expiresAt?: DateTime
  /** Empty, or positive amounts that add up to `grantedAmount`. */
  readonly parts: readonly CandyRewardReceiptPart[]
}

/** The candy that a purchase or an ad has granted, with one item per currency. */
export interface CandyRewardReceipt {
  /** Unique for each grant: "PURCHASE:" or "AD:" and the server's id. */
  readonly id: string
  readonly items: readonly CandyRewardReceiptItem[]
}

/** Throws if the receipt is empty or its parts do not add up. */
export function candyRewardReceipt(id: string, items: readonly CandyRewardReceiptItem[]): CandyRewardReceipt {
  if (items.length === 0) throw new RangeError('items must not be empty')
  for (const { grantedAmount, parts } of items) {
    if (grantedAmount <= 0n) throw new RangeError(`grantedAmount must be greater than zero, got ${grantedAmount}`)
    if (parts.length === 0) continue
    const amounts = parts.map(({ amount }) => amount)
    if (amounts.some((amount) => amount <= 0n))
      throw new RangeError(`parts must all be positive, got ${amounts.join()}`)
    if (amounts.reduce((sum, amount) => sum + amount) !== grantedAmount) {
      throw new RangeError(`parts must sum to grantedAmount, got ${amounts.join()} for ${grantedAmount}`)
    }
  }
  return { id, items }
}

/** Splits a bonus by its source. Without an event there is only one source, and the list is empty. */
export function bonusParts(productBonus: bigint, eventBonus: bigint): readonly CandyRewardReceiptPart[] {
  const event = { kind: 'eventBonus', amount: eventBonus } as const
  if (eventBonus <= 0n) return []
  return productBonus > 0n ? [{ kind: 'productBonus', amount: productBonus }, event] : [event]
}

/** Returns undefined if the receipt was shown before or nothing was granted. */
export function receiptOfPurchase(settlement: PurchaseSettlementResultModel): CandyRewardReceipt | undefined {
  const { baseStarAmount, baseBonusAmount, promotion, wallet } = settlement
  if (settlement.replayed && !settlement.replayCausedByRetry) return undefined
  const eventBonus = promotion?.state === 'GRANTED' ? promotion.promoBonusAmount : 0n
  if (baseStarAmount < 0n || baseBonusAmount < 0n || eventBonus < 0n) return undefined

  const items: CandyRewardReceiptItem[] = [
    {
      currency: 'STAR_CANDY' as const,
      grantedAmount: baseStarAmount,
      parts: [],
    },
    {
      currency: 'BONUS_STAR_CANDY' as const,
      grantedAmount: baseBonusAmount + eventBonus,
      parts: bonusParts(baseBonusAmount, eventBonus),
    },
  ]
    .filter(({ grantedAmount }) => grantedAmount > 0n)
    .map((item) => ({ ...item, balanceAfter: balanceOf(wallet, item.currency) }))
  return items.length > 0 ? candyRewardReceipt(`PURCHASE:${settlement.operationId}`, items) : undefined
}

/** Returns undefined if no reward was granted. */
export function receiptFromAdRewardStatus(status: AdRewardStatusModel): CandyRewardReceipt | undefined {
  const { reference, state, grant, wallet } = status
  if (state !== 'GRANTED' || !grant || grant.amount <= 0n) return undefined
  const { currency, amount, expiresAt } = grant
  return candyRewardReceipt(`AD:${adRewardKey(reference)}:${grant.id}`, [
    { currency, grantedAmount: amount, balanceAfter: balanceOf(wallet, currency), expiresAt, parts: [] },
  ])
}

/** For a server that does not return the status of the reward yet. */
export function receiptFromLegacyViewResponse(view: InternalShortformViewResponse): CandyRewardReceipt | undefined {
  const { reward, rewardAdded, newBonus, impressionId } = view
  if (reward || rewardAdded <= 0) return undefined
  const balance = newBonus === null ? {} : { balanceAfter: BigInt(newBonus) }
  return candyRewardReceipt(`AD:INTERNAL_IMPRESSION:${impressionId}:LEGACY`, [
    { currency: 'BONUS_STAR_CANDY', grantedAmount: BigInt(rewardAdded), ...balance, parts: [] },
  ])
}
