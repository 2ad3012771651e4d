import type { ReactNode } from 'react'

interface QuorviSurfaceProps {
  readonly children: ReactNode
  /** 8, 12 or 16. */
  readonly radius?: number
  /** Any CSS colour, blended with white if translucent. */
  readonly color?: string
  /** Classes for padding and position. */
  readonly className?: string
}

/** A panel with a thin border. */
export const QuorviSurface = ({ children, radius = 12, color = 'transparent', className = '' }: QuorviSurfaceProps) => (
  <div
    style={{
      background: `linear-gradient(${color}, ${color}), white`,
      borderRadius: `calc(var(--spacing) * ${radius})`,
    }}
    className={`inset-ring-1 inset-ring-grey-200 ${className}`}
  >
    {children}
  </div>
)
