import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { RankingSkeleton } from './ranking/RankingSkeleton'

/** As high as the content that replaces it, so that nothing jumps. */
export const VoteDetailSkeleton = () => (
  <ShimmerOutline className="flex h-full flex-col items-center pt-16">
    <ShimmerLoading className="mb-16 h-200 w-full shrink-0" />
    <ShimmerLoading className="h-48 w-279 shrink-0 rounded-24" />
    <ShimmerLoading className="mt-12 h-36 w-279 shrink-0 rounded-12" />
    <ShimmerLoading className="mt-8 h-18 w-200 shrink-0 rounded-4" />
    <ShimmerLoading className="mt-12 h-42 w-279 shrink-0 rounded-24" />
    <ShimmerLoading className="mt-12 h-30 w-120 shrink-0 rounded-20" />
    <RankingSkeleton />
  </ShimmerOutline>
)
