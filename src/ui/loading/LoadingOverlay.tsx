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

/** A page, or a part of one, that cannot be touched while something is being done. */
export function LoadingOverlay({ children, isVisible, barrierColor, indicator, message }: LoadingOverlayProps) {
  const t = useTexts()
  return (
    // Whatever lies over something else in the page still lies under the cover, and the cover stays in its place.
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
