import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { cardShape } from './ranking/card-shape'

/** The outline of a vote's page while it loads, as high as what comes in its place. */
export const VoteDetailSkeleton = () => (
  <ShimmerOutline className="flex h-full flex-col items-center pt-16">
    <ShimmerLoading className="mb-16 h-200 w-full shrink-0" />
    <ShimmerLoading className="h-48 w-279 shrink-0 rounded-24" />
    <ShimmerLoading className="mt-12 h-36 w-279 shrink-0 rounded-12" />
    <ShimmerLoading className="mt-8 h-18 w-200 shrink-0 rounded-4" />
    <ShimmerLoading className="mt-12 h-42 w-279 shrink-0 rounded-24" />
    <ShimmerLoading className="mt-12 h-30 w-120 shrink-0 rounded-20" />
    <VoteDetailListSkeleton />
  </ShimmerOutline>
)

export const VoteDetailListSkeleton = () => (
  <ShimmerOutline className={`${cardShape} border-grey-200 px-16 pt-24 pb-24`}>
    <ShimmerLoading className="mx-16 mb-24 h-48 rounded-24" />
    {[1, 2, 3, 4].map((row) => (
      <div key={row} className="mb-16 flex h-57 items-center">
        <span className="mr-8 grid w-39 shrink-0 place-items-center">
          <ShimmerLoading className="size-20 rounded-8" />
        </span>
        <ShimmerLoading className="size-45 shrink-0 rounded-full" />
        <span className="mr-16 ml-8 grid grow gap-4">
          <ShimmerLoading className="h-17 w-120 rounded-4" />
          <ShimmerLoading className="h-20 rounded-full" />
        </span>
        <ShimmerLoading className="size-24 shrink-0 rounded-4" />
      </div>
    ))}
  </ShimmerOutline>
)
