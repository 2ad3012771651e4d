import { keepPreviousData, useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { asyncBannerListProvider, type BannerLocation } from './banners'
import { BannerStrip } from './BannerStrip'
import { LoadFailure } from '#/ui/lists/LoadFailure'

interface CommonBannerProps {
  readonly location: BannerLocation
  /** Width by height. */
  readonly aspectRatio: number
}

/** The banners at the top of a home, one after the other. */
export function CommonBanner({ location, aspectRatio }: CommonBannerProps) {
  const { data, dataUpdatedAt, isFetching } = useQuery({
    ...asyncBannerListProvider(location, useUserId()),
    placeholderData: keepPreviousData,
  })
  // The slides of the store's campaigns attach here, in front of the others.
  // Read anew, the banners start over.
  if (data) return data.length > 0 && <BannerStrip key={dataUpdatedAt} banners={data} aspectRatio={aspectRatio} />
  return (
    <div className="pb-20">
      <div style={{ aspectRatio }} className="grid place-items-center bg-grey-100">
        {isFetching ? <ShimmerLoading className="size-full" /> : <LoadFailure />}
      </div>
    </div>
  )
}
