/*
 * Wraps its children in a scroll area and fades its top and bottom edges. Marker elements one
 * pixel high stand before and after the content; an observer reports when they go in or out of
 * view, and that state sets the opacity of the fades.
 */
import { useEffect, useRef, useState, type ReactNode } from 'react'

import { ArrowDownIcon } from '#/ui/icons'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'

/**
 * The fades lie above the content, so they must let taps and scrolling through.
 */
const CUE = 'pointer-events-none absolute inset-x-0 transition-opacity duration-150 ease-linear'

/** A scrollable column. An edge is faded while there is more content beyond it. */
export function ScrollCues({ className, children }: { className: string; children: ReactNode }) {
  const [top, bottom] = [useRef<HTMLSpanElement>(null), useRef<HTMLSpanElement>(null)]
  const [more, setMore] = useState({ above: false, below: false })
  useEffect(() => {
    const observer = new IntersectionObserver((entries) => {
      // Both markers can be reported in one batch. The updater function and the spread keep the
      // other edge's value.
      for (const { target, isIntersecting } of entries)
        setMore((before) => ({ ...before, [target === top.current ? 'above' : 'below']: !isIntersecting }))
    })
    for (const edge of [top, bottom]) if (edge.current) observer.observe(edge.current)
    // Stops the observation on unmount.
    return () => observer.disconnect()
  }, [top, bottom])
  return (
    <div className="relative min-h-0 grow">
      <div ref={scrollByKeys} className={`h-full overflow-y-auto ${className}`}>
        <span ref={top} className="block h-px" />
        {children}
        <span ref={bottom} className="block h-px" />
      </div>
      <span className={`${CUE} top-0 h-32 bg-linear-to-t from-transparent to-white ${more.above ? '' : 'opacity-0'}`} />
      <span
        className={`${CUE} bottom-0 grid h-56 items-end justify-center bg-linear-to-b from-transparent to-white to-45% pb-8 text-grey-600 ${more.below ? '' : 'opacity-0'}`}
      >
        <ArrowDownIcon aria-hidden className="size-20" />
      </span>
    </div>
  )
}
