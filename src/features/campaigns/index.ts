import { queryOptions } from '@tanstack/react-query'

import { KEPT_FOR_THE_SESSION } from '#/backend/query-client'
import type { DateTime } from '#/core/date-time'

// What the sales campaigns bring to other rooms. Their strict reading does not weigh on the first screen.

/** The event that is on in the store. One of its two measures is there. */
export interface PaymentBadgePromotion {
  /** 15: one and a half times as much. */
  readonly multiplierTenths: number | null
  /** In hundredths of a per cent. */
  readonly extraBonusBps: number | null
  readonly startsAt: DateTime
  readonly endsAt: DateTime
}

/** A campaign's banner, in the language that was asked for. */
export interface HomePromotionSlide {
  readonly id: number
  readonly title: string
  readonly image: string
  readonly link: string | null
  /** Milliseconds. */
  readonly duration: number
}

export interface HomePromotionSlides {
  /** Banners that belong to campaigns, whether these show them or not. */
  readonly ownedBannerIds: readonly number[]
  readonly slides: readonly HomePromotionSlide[]
}

const campaigns = () => import('./active-campaigns')

/** Campaigns are for those who are signed in. What is known shows at once, so that no price moves under a finger. */
export const paymentBadgePromotionProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['paymentBadgePromotionProvider', userId],
    queryFn: async () => (await campaigns()).resolvePaymentBadgePromotion(),
    enabled: userId !== null,
    gcTime: KEPT_FOR_THE_SESSION,
    refetchOnMount: 'always',
  })

export const homePromotionCampaignProvider = (language: string, userId: string | null) =>
  queryOptions({
    queryKey: ['homePromotionCampaignProvider', language, userId],
    queryFn: async () => (await campaigns()).resolveHomePromotionSlides(language),
    enabled: userId !== null,
  })
