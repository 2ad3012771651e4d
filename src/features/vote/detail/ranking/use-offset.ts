import { useEffect, useState, type RefObject } from 'react'

import { pointSize } from '#/ui/pictures/points'

type ElementRef = RefObject<HTMLElement | null>

/** In points, of a vote with a picture and one reward. */
const USUAL_OFFSET = 571

/** How far a list lies below the top of the page that scrolls it, whatever stands between them and grows. */
export function useOffset(list: ElementRef, scroller: ElementRef): number {
  // Near enough for the first frame, which need not wait to be measured.
  const [offset, setOffset] = useState(() => USUAL_OFFSET * pointSize())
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
