import type { ReactNode } from 'react'

import './shimmer.css'

/** A grey shape with a moving highlight, for content that is loading. `className` gives its size and corners. */
export const ShimmerLoading = ({ className = '' }: { className?: string }) => (
  <span aria-hidden className={`shimmer block ${className}`} />
)

interface ShimmerOutlineProps {
  readonly className: string
  readonly children: ReactNode
}

/** One highlight for many shapes. An animation for each would slow down the rendering on low-end devices. */
export const ShimmerOutline = ({ className, children }: ShimmerOutlineProps) => (
  <div aria-hidden className={`shimmer-outline ${className}`}>
    {children}
  </div>
)
