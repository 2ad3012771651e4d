/*
 * Draws placeholder rows in the layout of a comment, with an avatar beside three bars.
 */
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/**
 * The spread comes last, so a `className` from the caller replaces the default one.
 */
export const CommentsSkeleton = (place: { count: number; className?: string }) => (
  <RowsSkeleton className="" {...place}>
    <div className="flex items-start gap-12 py-12">
      <ShimmerLoading className="size-32 shrink-0 rounded-full" />
      <span className="grid grow gap-8">
        <ShimmerLoading className="h-14 w-1/3 rounded-4" />
        <ShimmerLoading className="h-14 rounded-4" />
        <ShimmerLoading className="h-20 w-1/2 rounded-4" />
      </span>
    </div>
  </RowsSkeleton>
)
