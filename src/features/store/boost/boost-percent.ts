import type { PaymentBadgePromotion } from '#/features/campaigns'

/** How much more an event gives, in whole per cent. */
export const boostPercent = ({ multiplierTenths, extraBonusBps }: PaymentBadgePromotion): number =>
  multiplierTenths === null ? Math.trunc((extraBonusBps ?? 0) / 100) : multiplierTenths * 10 - 100
