import type { ReactNode } from 'react'

import './shimmer.css'

/** A band of light over the shape of what is still loading. `className` gives size and corners. */
export const ShimmerLoading = ({ className = '' }: { className?: string }) => (
  <span aria-hidden className={`shimmer block ${className}`} />
)

interface ShimmerOutlineProps {
  readonly className: string
  readonly children: ReactNode
}

/** One band of light over many shapes: one for each would keep a cheap phone busy while it should draw what comes. */
export const ShimmerOutline = ({ className, children }: ShimmerOutlineProps) => (
  <div aria-hidden className={`shimmer-outline ${className}`}>
    {children}
  </div>
)
