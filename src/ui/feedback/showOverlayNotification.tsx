import { useEffect, useState, type ReactNode } from 'react'

import { markAppeared } from '#/navigation'

import { addTopLayer } from './top-layer'

const shownFor = 5_000
const slideTime = 300

interface OverlayNotificationProps {
  readonly content: ReactNode
  readonly onDismiss: () => void
}

function OverlayNotification({ content, onDismiss }: OverlayNotificationProps) {
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    const timer = isOver ? setTimeout(onDismiss, slideTime) : setTimeout(() => setOver(true), shownFor)
    return () => clearTimeout(timer)
  }, [isOver, onDismiss])
  return (
    <div
      ref={markAppeared}
      className={`absolute inset-x-0 top-0 mx-auto max-w-[600px] pt-safe-0 [&_button]:pointer-events-auto transition-[translate] duration-300 ease-out starting:-translate-y-full ${isOver ? '-translate-y-full' : ''}`}
    >
      {content}
    </div>
  )
}

let removeLast = () => {}

/**
 * Slides a banner in at the top for five seconds, over the last one. It takes taps with its buttons alone: whoever knows
 * where the way back is finds it also under a banner.
 */
export function showOverlayNotification(content: ReactNode): void {
  setTimeout(removeLast, slideTime)
  const remove = addTopLayer(<OverlayNotification content={content} onDismiss={() => remove()} />)
  removeLast = remove
}
