import { useEffect, useState, type RefObject } from 'react'

type ElementRef = RefObject<HTMLElement | null>

/** How far a list lies below the top of the page that scrolls it, whatever stands between them and grows. */
export function useOffset(list: ElementRef, scroller: ElementRef): number {
  const [offset, setOffset] = useState(0)
  // Not before the first paint: the page that scrolls is around this one and gets its element last.
  useEffect(() => {
    const [inner, outer] = [list.current, scroller.current]
    if (!inner || !outer) return
    const measure = () => {
      if (outer.clientHeight === 0) return
      setOffset(inner.getBoundingClientRect().top - outer.getBoundingClientRect().top + outer.scrollTop)
    }
    const observer = new ResizeObserver(measure)
    observer.observe(outer)
    for (
      let element = inner;
      element.parentElement && element.parentElement !== outer;
      element = element.parentElement
    ) {
      for (const sibling of element.parentElement.children) if (sibling !== element) observer.observe(sibling)
    }
    measure()
    return () => observer.disconnect()
  }, [list, scroller])
  return offset
}
