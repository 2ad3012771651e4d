/*
 * Spins whatever it wraps, one full turn every two seconds.
 */
import type { ReactNode } from 'react'

export const RotationImage = ({ children }: { children: ReactNode }) => (
  <span className="inline-grid animate-spin place-items-center [animation-duration:2s]">{children}</span>
)
