/*
 * Placeholder rows shaped like a `PostListItem`: author line, title and counts.
 */
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/**
 * `place` is spread last, so a `className` from the caller replaces the empty one.
 */
export const PostsSkeleton = (place: { count?: number; className?: string }) => (
  <RowsSkeleton className="" {...place}>
    <div className="grid gap-6 border-b border-grey-200 py-14">
      <ShimmerLoading className="h-18 w-1/2 rounded-4" />
      <ShimmerLoading className="h-18 rounded-4" />
      <ShimmerLoading className="h-16 w-1/3 rounded-4" />
    </div>
  </RowsSkeleton>
)
