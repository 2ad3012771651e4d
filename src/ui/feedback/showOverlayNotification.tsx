import { useEffect, useState, type ReactNode } from 'react'

import { markAppeared } from '#/navigation'

import { addTopLayer } from './top-layer'

/** In milliseconds. */
const DURATION = 5_000
/** In milliseconds, like the transition of the element. */
const SLIDE_TIME = 300

interface OverlayNotificationProps {
  readonly content: ReactNode
  readonly onDismiss: () => void
}

function OverlayNotification({ content, onDismiss }: OverlayNotificationProps) {
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    const timer = isOver ? setTimeout(onDismiss, SLIDE_TIME) : setTimeout(() => setOver(true), DURATION)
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
 * Shows a banner at the top for five seconds, over the previous one. Only its buttons receive taps, so that the back
 * button below it still works.
 */
export function showOverlayNotification(content: ReactNode): void {
  setTimeout(removeLast, SLIDE_TIME)
  const remove = addTopLayer(<OverlayNotification content={content} onDismiss={() => remove()} />)
  removeLast = remove
}
