/*
 * Fetches the banners of one home page that are running now, and wraps this as a query that stays
 * fresh for two minutes. The time limits are checked when fetching, so a cached list can still
 * contain a banner that has ended since.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { TWO_MINUTES } from '#/backend/query-client'
import { serverTimestamp } from '#/backend/server-clock'
import { BannerModel } from '#/models/banner'

export type BannerLocation = 'vote_home' | 'community_home' | 'pic_home'

async function fetchBanners(location: BannerLocation): Promise<readonly BannerModel[]> {
  const time = serverTimestamp()
  const rows = await query((db) => {
    // Both `or` filters must hold: a banner has to have started and must not have ended. A limit
    // that is null counts as open, and both compare with the same `time`.
    const banners = db
      .from('banner')
      .select('id,title,thumbnail,image,duration,link')
      .eq('location', location)
      .is('deleted_at', null)
      .or(`start_at.is.null,start_at.lte.${time}`)
      .or(`end_at.is.null,end_at.gte.${time}`)
      .order('order')
      .order('start_at', { ascending: false })
    // On this page `slidesOf` adds the banners of the campaigns.
    return location === 'vote_home' ? banners.eq('promotion_campaign_owned', false) : banners
  })
  return parseRows(rows, BannerModel.fromJson)
}

/** `userId` is part of the key, so that the banners are refetched after a sign-in. */
export const asyncBannerListProvider = (location: BannerLocation, userId: string | null) =>
  queryOptions({
    queryKey: ['asyncBannerListProvider', location, userId],
    queryFn: () => fetchBanners(location),
    staleTime: TWO_MINUTES,
    gcTime: TWO_MINUTES,
  })
