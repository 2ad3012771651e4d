import type { ReactNode } from 'react'

/** Turns its picture without end, once in two seconds. */
export const RotationImage = ({ children }: { children: ReactNode }) => (
  <span className="inline-grid animate-spin place-items-center [animation-duration:2s]">{children}</span>
)
