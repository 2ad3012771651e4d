import './shimmer.css'

/** A band of light over the shape of what is still loading. `className` gives size and corners. */
export const ShimmerLoading = ({ className = '' }: { className?: string }) => (
  <span aria-hidden className={`shimmer block ${className}`} />
)
