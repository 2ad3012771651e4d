import { queryOptions, useQuery } from '@tanstack/react-query'

import { fetchFreshOr } from '#/backend/query-cache'
import { TWO_MINUTES, UNTIL_SIGN_OUT } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { currentUserId, useUserId } from '#/backend/session'
import { useServerTime } from '#/backend/use-server-time'
import type { DateTime } from '#/core/date-time'

// Sales campaigns, for other features. Their strict parsers are loaded on demand, not with the initial bundle.

/** An event in the store that gives extra candy. Either `multiplierTenths` or `extraBonusBps` is set. */
export interface PaymentBadgePromotion {
  /** 15 means 1.5 times the candy. */
  readonly multiplierTenths: number | null
  /** In basis points: 100 means 1 %. */
  readonly extraBonusBps: number | null
  readonly startsAt: DateTime
  readonly endsAt: DateTime
  /** When purchases stop giving extra candy. The event may continue on a later weekday. */
  readonly pausesAt: DateTime
}

/** A campaign's banner in the requested language. */
export interface HomePromotionSlide {
  readonly id: number
  readonly title: string
  readonly image: string
  readonly link: string | null
  /** In milliseconds. */
  readonly duration: number
}

export interface HomePromotionSlides {
  /** The banners that belong to campaigns, also those that are not in `slides`. */
  readonly ownedBannerIds: readonly number[]
  readonly slides: readonly HomePromotionSlide[]
}

const campaigns = () => import('./active-campaigns')

/** Only signed-in users can take part in campaigns. */
export const paymentBadgePromotionProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['paymentBadgePromotionProvider', userId],
    queryFn: async () => (await campaigns()).resolvePaymentBadgePromotion(),
    enabled: userId !== null,
    gcTime: UNTIL_SIGN_OUT,
  })

export const isPromotionActive = ({ pausesAt }: PaymentBadgePromotion): boolean => serverNow().micros < pausesAt.micros

/** Returns the event while it is active, and re-renders the component when it pauses or ends. */
export function useActivePromotion(promotion: PaymentBadgePromotion | null | undefined): PaymentBadgePromotion | null {
  useServerTime([promotion?.pausesAt])
  return promotion && isPromotionActive(promotion) ? promotion : null
}

/** Returns the active event. Null if the last fetch failed, because an event that may have ended must not be promised. */
export function usePaymentBadgePromotion(): PaymentBadgePromotion | null {
  const { data, isError } = useQuery(paymentBadgePromotionProvider(useUserId()))
  return useActivePromotion(isError ? null : data)
}

/** Fetches the active event before a purchase, which relies on it. Resolves to null if that fails or takes too long. */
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
