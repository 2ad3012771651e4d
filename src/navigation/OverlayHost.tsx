import { createContext, Suspense, use, useEffect, useLayoutEffect, useMemo, useRef } from 'react'

import { closeOverlay, overlaysProvider, setBackHandler, type OverlayEntry } from './overlays'

interface Place {
  readonly id: number
  readonly open: boolean
}

const OverlayContext = createContext<Place | null>(null)

/** What a component over the page can do with itself. */
export interface Overlay<Answer> {
  readonly open: boolean
  readonly isTop: boolean
  readonly close: (answer?: Answer) => void
}

export function useOverlay<Answer = void>(): Overlay<Answer> {
  const place = use(OverlayContext)
  if (!place) throw new Error('useOverlay works only in what show() has opened')
  const isTop = overlaysProvider(({ entries }) => entries.findLast((entry) => entry.open)?.id === place.id)
  const { id, open } = place
  return useMemo(() => ({ open, isTop, close: (answer?: Answer) => closeOverlay(id, answer) }), [id, open, isTop])
}

/** Runs `handler` in place of closing when the person goes back; `undefined` lets "back" close it again. */
export function useOverlayBack(handler: (() => void) | undefined): void {
  const place = use(OverlayContext)
  const latest = useRef(handler)
  useLayoutEffect(() => {
    latest.current = handler
  })
  const id = place?.id
  const handles = handler !== undefined
  useEffect(() => {
    if (id === undefined || !handles) return
    setBackHandler(id, () => latest.current?.())
    return () => setBackHandler(id, undefined)
  }, [id, handles])
}

function OverlayPlace({ entry }: { entry: OverlayEntry }) {
  const { id, open, Component, args } = entry
  const place = useMemo(() => ({ id, open }), [id, open])
  return (
    <OverlayContext value={place}>
      <Suspense>
        <Component {...args} />
      </Suspense>
    </OverlayContext>
  )
}

export function OverlayHost() {
  const entries = overlaysProvider((state) => state.entries)
  return entries.map((entry) => <OverlayPlace key={entry.id} entry={entry} />)
}
