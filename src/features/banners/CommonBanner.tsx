/*
 * Loads the banners of a home page, adds the slides of campaigns on the vote page if the user is
 * signed in, and hands the merged list to the strip. Until there are banners, a box of the same
 * shape holds a shimmer, or a retry view if no fetch is running.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'

import { queryClient, refetchFailedQueries } from '#/backend/query-client'
import { useUserId } from '#/backend/session'
import { homePromotionCampaignProvider } from '#/features/campaigns'
import { languageOf, useLocale } from '#/l10n'
import { useOnReturn } from '#/navigation'
import { FailedPart } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { asyncBannerListProvider, type BannerLocation } from './banners'
import { BannerStrip } from './BannerStrip'
import { slidesOf } from './slides'

interface CommonBannerProps {
  readonly location: BannerLocation
  /** Width by height. */
  readonly aspectRatio: number
}

/** The banners at the top of a home page. */
export function CommonBanner({ location, aspectRatio }: CommonBannerProps) {
  const userId = useUserId()
  const banners = asyncBannerListProvider(location, userId)
  // When the user changes, so does the key. The previous banners then stay in place until the new
  // ones arrive, instead of giving way to the shimmer.
  const { data, isFetching } = useQuery({ ...banners, placeholderData: keepPreviousData })
  const campaigns = homePromotionCampaignProvider(languageOf(useLocale()), userId)
  const hasCampaigns = location === 'vote_home' && userId !== null
  const { data: promoted } = useQuery({ ...campaigns, enabled: hasCampaigns })
  // `prefetchQuery` only fetches what is missing or stale, and it does not reject, so the promises
  // can be ignored.
  useOnReturn(() => {
    void queryClient.prefetchQuery(banners)
    if (hasCampaigns) void queryClient.prefetchQuery(campaigns)
  })
  if (data) {
    // `promoted` may be defined on any home page, because another one has cached it.
    const slides = slidesOf(data, hasCampaigns ? promoted : undefined)
    return slides.length > 0 && <BannerStrip slides={slides} aspectRatio={aspectRatio} />
  }
  return (
    <div className="pb-20">
      <div style={{ aspectRatio }} className="grid place-items-center bg-grey-100">
        {isFetching ? (
          <ShimmerLoading className="size-full" />
        ) : (
          <FailedPart onRetry={() => void refetchFailedQueries()} />
        )}
      </div>
    </div>
  )
}
