import { queryOptions, useQuery } from '@tanstack/react-query'

import { fetchFreshOr } from '#/backend/query-cache'
import { TWO_MINUTES, UNTIL_SIGN_OUT } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { currentUserId, useUserId } from '#/backend/session'
import { useServerTime } from '#/backend/use-server-time'
import type { DateTime } from '#/core/date-time'

// What the sales campaigns bring to other features. Their strict reading does not weigh on the first screen.

/** The event that is on in the store. One of its two measures is there. */
export interface PaymentBadgePromotion {
  /** 15: one and a half times as much. */
  readonly multiplierTenths: number | null
  /** In hundredths of a per cent. */
  readonly extraBonusBps: number | null
  readonly startsAt: DateTime
  readonly endsAt: DateTime
  /** From then on a purchase brings no more than usual, if only for some days. */
  readonly pausesAt: DateTime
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

/** Campaigns are for those who are signed in. */
export const paymentBadgePromotionProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['paymentBadgePromotionProvider', userId],
    queryFn: async () => (await campaigns()).resolvePaymentBadgePromotion(),
    enabled: userId !== null,
    gcTime: UNTIL_SIGN_OUT,
  })

export const isPromotionActive = ({ pausesAt }: PaymentBadgePromotion): boolean => serverNow().micros < pausesAt.micros

/** An event as long as it is on: whoever shows it is drawn again when it pauses or ends. */
export function useActivePromotion(promotion: PaymentBadgePromotion | null | undefined): PaymentBadgePromotion | null {
  useServerTime([promotion?.pausesAt])
  return promotion && isPromotionActive(promotion) ? promotion : null
}

/** The event that is on in the store. What could not be asked anew is promised to nobody. */
export function usePaymentBadgePromotion(): PaymentBadgePromotion | null {
  const { data, isError } = useQuery(paymentBadgePromotionProvider(useUserId()))
  return useActivePromotion(isError ? null : data)
}

/** The event as the backend knows it now, for a promise that is about to be paid for. */
export const fetchFreshPromotion = (): Promise<PaymentBadgePromotion | null> =>
  fetchFreshOr(paymentBadgePromotionProvider(currentUserId()), null)

export const homePromotionCampaignProvider = (language: string, userId: string | null) =>
  queryOptions({
    queryKey: ['homePromotionCampaignProvider', language, userId],
    queryFn: async () => (await campaigns()).resolveHomePromotionSlides(language),
    enabled: userId !== null,
    staleTime: TWO_MINUTES,
    gcTime: TWO_MINUTES,
  })
