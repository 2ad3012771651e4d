import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { cardShape } from './ranking/card-shape'

/** The outline of a vote's page while it loads. */
export const VoteDetailSkeleton = () => (
  <div className="flex h-full flex-col items-center overflow-hidden">
    <ShimmerLoading className="h-200 w-full shrink-0" />
    <ShimmerLoading className="mt-16 h-48 w-279 shrink-0 rounded-24" />
    <ShimmerLoading className="mt-12 h-34 w-279 shrink-0 rounded-12" />
    <ShimmerLoading className="mt-8 h-18 w-200 shrink-0 rounded-4" />
    <ShimmerLoading className="mt-12 h-30 w-120 shrink-0 rounded-20" />
    <VoteDetailListSkeleton />
  </div>
)

export const VoteDetailListSkeleton = () => (
  <div className={`${cardShape} flex flex-col border-grey-200 px-16 pt-24 pb-24`}>
    <ShimmerLoading className="mx-16 h-48 rounded-24" />
    {[1, 2, 3, 4, 5].map((row) => (
      <div key={row} className="mt-24 flex h-49 items-center gap-8">
        <span className="grid w-39 shrink-0 place-items-center">
          <ShimmerLoading className="size-20 rounded-8" />
        </span>
        <ShimmerLoading className="size-45 shrink-0 rounded-full" />
        <span className="grid grow gap-8">
          <ShimmerLoading className="h-16 w-120 rounded-4" />
          <ShimmerLoading className="h-20 rounded-10" />
        </span>
        <ShimmerLoading className="ml-8 size-24 shrink-0 rounded-4" />
      </div>
    ))}
  </div>
)
