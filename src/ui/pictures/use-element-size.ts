import { useLayoutEffect, useRef, useState } from 'react'

import { pointSize } from './points'

/** The size in points that the page gives an element, once it is shown at all; a covered page gives none. */
export function useElementSize(isNeeded: boolean) {
  const element = useRef<HTMLSpanElement>(null)
  const [size, setSize] = useState<{ width: number; height: number }>()
  const isWaiting = isNeeded && size === undefined

  useLayoutEffect(() => {
    if (!isWaiting || !element.current) return
    const observer = new ResizeObserver(([entry]) => {
      if (!entry || entry.contentRect.width === 0) return
      const { width, height } = entry.contentRect
      setSize({ width: Math.round(width / pointSize()), height: Math.round(height / pointSize()) })
    })
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [isWaiting])

  return { element, size }
}
