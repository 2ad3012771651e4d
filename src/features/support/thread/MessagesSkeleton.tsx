import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** The outline of a talk that is on its way: it hangs from the bottom, over the field for the next message. */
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
