import { useLayoutEffect, useRef, useState } from 'react'

import { pointSize } from './points'

/** Measures an element once, in points of the design. Elements of a hidden page have no size until it is shown. */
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
