import { useEffect, type ReactNode } from 'react'

import { useRemainingSeconds } from '../motion/remaining-seconds'
import { addLayer } from './layers'

const shownFor = 5
const slideTime = 300

interface OverlayNotificationProps {
  readonly builder: (remainingSeconds: number) => ReactNode
  readonly onDismiss: () => void
}

function OverlayNotification({ builder, onDismiss }: OverlayNotificationProps) {
  const remaining = useRemainingSeconds(shownFor)
  const isOver = remaining === 0
  useEffect(() => {
    if (!isOver) return
    const timer = setTimeout(onDismiss, slideTime)
    return () => clearTimeout(timer)
  }, [isOver, onDismiss])
  return (
    <div
      className={`pointer-events-auto mx-auto max-w-[600px] pt-safe-0 transition-[translate] duration-300 ease-out starting:-translate-y-full ${isOver ? '-translate-y-full' : ''}`}
    >
      {builder(remaining)}
    </div>
  )
}

/** Slides a banner in at the top for five seconds. */
export function showOverlayNotification(builder: OverlayNotificationProps['builder']): void {
  const remove = addLayer(<OverlayNotification builder={builder} onDismiss={() => remove()} />)
}
