/*
 * Stands in for an achievement vote while it loads, with shimmering blocks in the order of the
 * real page. The row with the round block keeps the height and picture size of
 * `ClimbingCandidate`, and the frame below comes from `ladderShape`, so changes to that row must
 * be repeated here while changes to the ladder's frame carry over.
 */
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { ladderShape } from './MilestoneLadder'

export const AchieveSkeleton = () => (
  <div className="flex h-full flex-col items-center overflow-hidden">
    <ShimmerLoading className="h-200 w-full shrink-0" />
    <ShimmerLoading className="mt-16 h-48 w-279 shrink-0 rounded-24" />
    <ShimmerLoading className="mt-12 h-34 w-279 shrink-0 rounded-12" />
    <div className="mt-12 flex h-92 w-full shrink-0 items-center gap-12 px-24">
      <ShimmerLoading className="size-80 shrink-0 rounded-full" />
      <span className="grid grow gap-8">
        <ShimmerLoading className="h-20 w-120 rounded-4" />
        <ShimmerLoading className="h-20 rounded-10" />
      </span>
    </div>
    <div className={`${ladderShape} w-361 border-grey-200`} />
  </div>
)
