import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** At the bottom of the page, where the newest messages will be. */
export const MessagesSkeleton = () => (
  <div className="flex h-full flex-col justify-end pb-80">
    <RowsSkeleton count={2}>
      <div className="grid gap-12 pb-12">
        <ShimmerLoading className="h-64 w-[60%] justify-self-end rounded-20" />
        <ShimmerLoading className="h-64 w-[70%] rounded-20" />
      </div>
    </RowsSkeleton>
  </div>
)
