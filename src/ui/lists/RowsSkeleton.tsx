/*
 * Repeats the placeholder of one row to fill a list while it loads. ListFooter uses it when no
 * skeleton is given, and TextSkeleton passes its own paragraph as the row.
 */
import { Fragment, type ReactNode } from 'react'

import { useTexts } from '#/l10n'

import { ShimmerLoading, ShimmerOutline } from '../pictures/ShimmerLoading'

interface RowsSkeletonProps {
  /** The skeleton of one row, as high as a real one. */
  readonly children?: ReactNode
  /**
   * Each repetition renders the same children, so this only changes how many rows appear. Anything
   * beyond the available height is clipped.
   */
  readonly count?: number
  readonly className?: string
}

/** The loading state of all lists. */
export function RowsSkeleton({ children = <AvatarAndLines />, count = 8, className = 'px-16' }: RowsSkeletonProps) {
  const t = useTexts()
  return (
    <div role="status" aria-label={t.loading} className="max-h-full overflow-hidden">
      <ShimmerOutline className={className}>
        {Array.from({ length: count }, (_, index) => (
          <Fragment key={index}>{children}</Fragment>
        ))}
      </ShimmerOutline>
    </div>
  )
}

/**
 * Declared after its use as a default value, which works because defaults are evaluated when
 * RowsSkeleton is called.
 */
const AvatarAndLines = () => (
  <div className="flex min-h-72 items-center gap-12 border-b border-grey-200">
    <ShimmerLoading className="size-40 shrink-0 rounded-full" />
    <span className="grid grow gap-8">
      <ShimmerLoading className="h-14 w-1/3 rounded-4" />
      <ShimmerLoading className="h-14 w-2/3 rounded-4" />
    </span>
  </div>
)
