import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'

import { LoadingCover } from './LoadingCover'
import { MediumPulseLoadingIndicator } from './PulseLoadingIndicator'

interface LoadingOverlayProps {
  readonly children: ReactNode
  readonly isVisible: boolean
  readonly barrierColor?: string
  readonly indicator?: ReactNode
  readonly message?: string
}

/** Blocks its children while an operation is in progress. */
export function LoadingOverlay({ children, isVisible, barrierColor, indicator, message }: LoadingOverlayProps) {
  const t = useTexts()
  return (
    // The inner `isolate` keeps all children below the cover, whatever their z-index. The outer one keeps the cover's own
    // z-index from affecting the rest of the page.
    <div className="relative isolate size-full">
      <div inert={isVisible} className="isolate size-full">
        {children}
      </div>
      <LoadingCover isVisible={isVisible} barrierColor={barrierColor} message={message ?? t.loading}>
        {indicator ?? <MediumPulseLoadingIndicator />}
      </LoadingCover>
    </div>
  )
}
