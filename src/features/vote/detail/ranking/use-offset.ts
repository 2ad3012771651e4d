import { useEffect, useState, type RefObject } from 'react'

import { pointSize } from '#/ui/pictures/points'

type ElementRef = RefObject<HTMLElement | null>

/** In points, for a vote with an image and one reward. */
const TYPICAL_OFFSET = 571

/** Returns the distance in pixels between the top of the scroll container and the list, and follows its changes. */
export function useOffset(list: ElementRef, scroller: ElementRef): number {
  // An estimate saves the first frame a layout.
  const [offset, setOffset] = useState(() => TYPICAL_OFFSET * pointSize())
  useEffect(() => {
    const [inner, outer] = [list.current, scroller.current]
    if (!inner || !outer) return
    const observer = new ResizeObserver(() => {
      if (outer.clientHeight === 0) return
      setOffset(inner.getBoundingClientRect().top - outer.getBoundingClientRect().top + outer.scrollTop)
    })
    observer.observe(outer)
    for (
      let element = inner;
      element.parentElement && element.parentElement !== outer;
      element = element.parentElement
    ) {
      for (const sibling of element.parentElement.children) if (sibling !== element) observer.observe(sibling)
    }
    return () => observer.disconnect()
  }, [list, scroller])
  return offset
}
