/*
 * Puts a banner into a layer of its own, which two timers in turn slide out and then remove.
 */
import { useEffect, useState, type ReactNode } from 'react'

import { addLayer } from './layers'

const shownFor = 5_000
/**
 * Must equal the `duration-300` below, or the layer goes before the slide ends.
 */
const slideTime = 300

interface OverlayNotificationProps {
  readonly content: ReactNode
  readonly onDismiss: () => void
}

function OverlayNotification({ content, onDismiss }: OverlayNotificationProps) {
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    // Setting `isOver` runs the effect again: 5,000 ms shown, then 300 ms sliding, so removal
    // comes after about 5,300 ms.
    const timer = isOver ? setTimeout(onDismiss, slideTime) : setTimeout(() => setOver(true), shownFor)
    return () => clearTimeout(timer)
  }, [isOver, onDismiss])
  return (
    <div
      className={`pointer-events-auto mx-auto max-w-[600px] pt-safe-0 transition-[translate] duration-300 ease-out starting:-translate-y-full ${isOver ? '-translate-y-full' : ''}`}
    >
      {content}
    </div>
  )
}

/** Slides a banner in at the top for five seconds. What lies beside it can be used meanwhile. */
export function showOverlayNotification(content: ReactNode): void {
  const remove = addLayer(<OverlayNotification content={content} onDismiss={() => remove()} />)
}
