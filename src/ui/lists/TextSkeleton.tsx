import { ShimmerLoading } from '../pictures/ShimmerLoading'
import { RowsSkeleton } from './RowsSkeleton'

/** Each paragraph has a heading and three lines. */
export const TextSkeleton = ({ paragraphs = 4, className }: { paragraphs?: number; className?: string }) => (
  <RowsSkeleton count={paragraphs} className={className}>
    <div className="grid gap-10 pb-28">
      <ShimmerLoading className="h-20 w-1/2 rounded-4" />
      <ShimmerLoading className="h-14 rounded-4" />
      <ShimmerLoading className="h-14 rounded-4" />
      <ShimmerLoading className="h-14 w-2/3 rounded-4" />
    </div>
  </RowsSkeleton>
)
