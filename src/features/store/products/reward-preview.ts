import type { PaymentBadgePromotion } from '#/features/campaigns'

import type { Product } from './products'

/** The candy that a purchase is expected to grant. The server calculates the real amounts after the payment. */
export interface PurchaseRewardPreview {
  readonly baseStarCandy: bigint
  readonly baseBonusStarCandy: bigint
  /** The extra candy of the active event. */
  readonly promotionBonus: bigint
  /** For the badge: 15 means 1.5 times the candy. */
  readonly displayMultiplierTenths: number | null
}

const isMultiplier = (tenths: number) => tenths >= 11 && tenths <= 30

/** An event with a multiplier adds at least one candy, however small the product. */
export function promotionBonusFor(total: bigint, promotion: PaymentBadgePromotion | null | undefined): bigint {
  const { multiplierTenths = null, extraBonusBps = null } = promotion ?? {}
  if (total <= 0n) return 0n
  if (multiplierTenths !== null) {
    if (!isMultiplier(multiplierTenths)) return 0n
    const more = (total * BigInt(multiplierTenths)) / 10n - total
    return more > 1n ? more : 1n
  }
  return extraBonusBps !== null && extraBonusBps > 0 ? (total * BigInt(extraBonusBps)) / 10_000n : 0n
}

/** Null if the bonus is not a multiple of 10 per cent: the badge then shows no number. */
export function displayMultiplierTenthsFor(promotion: PaymentBadgePromotion | null | undefined): number | null {
  const { multiplierTenths = null, extraBonusBps = null } = promotion ?? {}
  if (multiplierTenths !== null) return isMultiplier(multiplierTenths) ? multiplierTenths : null
  const tenths = extraBonusBps !== null && extraBonusBps > 0 ? (extraBonusBps + 10_000) / 1_000 : 0
  return Number.isInteger(tenths) && tenths > 10 ? tenths : null
}

export function purchaseRewardPreview(
  { starCandy, bonusStarCandy }: Product,
  promotion: PaymentBadgePromotion | null | undefined,
): PurchaseRewardPreview {
  const promotionBonus = promotionBonusFor(starCandy + bonusStarCandy, promotion)
  return {
    baseStarCandy: starCandy,
    baseBonusStarCandy: bonusStarCandy,
    promotionBonus,
    displayMultiplierTenths: promotionBonus > 0n ? displayMultiplierTenthsFor(promotion) : null,
  }
}
