import {
  createContext,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode,
} from 'react'
import { createPortal } from 'react-dom'

import { onResume } from '#/platform/runtime'

import { LazyComponent, useIsLoaded } from './LazyComponent'
import { closeOverlay, fillsScreen, overlaysProvider, setBackHandler, type OverlayEntry } from './overlays'
import { markAppeared } from './stray-taps'

interface Place {
  readonly id: number
  readonly open: boolean
}

const OverlayContext = createContext<Place | null>(null)

/** What a component over the page can do with itself. */
interface Overlay<Answer> {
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

/** Runs when the user gets to see the overlay: it is on top, and the application in the foreground. May run again. */
export function useOnShown(onShown: (() => void) | undefined): void {
  const { isTop } = useOverlay()
  const run = useEffectEvent(() => onShown?.())
  useEffect(() => {
    if (!isTop) return
    if (document.visibilityState === 'visible') run()
    return onResume(() => run())
  }, [isTop])
}

/** Whether the place where this is called is there to be seen: nothing that fills the screen lies over it. */
export function useHasNoOverlay(): boolean {
  const place = use(OverlayContext)
  return overlaysProvider(({ entries }) => {
    const top = entries.findLast(fillsScreen)
    return place ? place.open && (top === undefined || top.id <= place.id) : top === undefined
  })
}

const wayIn = { page: 'starting:translate-y-48 starting:opacity-0', drawer: 'starting:-translate-x-full' }
const wayOut = { page: 'translate-y-48 opacity-0', drawer: '-translate-x-full' }

/** What has had the focus, the latest last: a dialog that was open meanwhile may be gone when it is to go back. */
let focused: readonly HTMLElement[] = []
const remember = ({ target }: FocusEvent) => {
  if (target instanceof HTMLElement) focused = [...focused.filter((one) => one !== target), target].slice(-10)
}

interface SurfaceProps {
  readonly shape: 'page' | 'drawer'
  readonly open: boolean
  /** A link has led here: it is there from the first frame on. */
  readonly isFirst: boolean
  readonly children: ReactNode
}

/** Fills the screen, keeps the focus inside and gives it back when it goes. While it leaves, nobody finds it any more. */
function Surface({ shape, open, isFirst, children }: SurfaceProps) {
  const surface = useRef<HTMLElement>(null)
  const isUncovered = useHasNoOverlay()
  useLayoutEffect(() => {
    const before = focused
    surface.current?.focus()
    return () => before.findLast((element) => element.isConnected)?.focus()
  }, [])
  useLayoutEffect(() => {
    if (open) markAppeared(surface.current)
  }, [open])
  const way = open ? (isFirst ? '' : wayIn[shape]) : wayOut[shape]
  return createPortal(
    <main
      ref={surface}
      tabIndex={-1}
      inert={!open || !isUncovered}
      aria-hidden={!open}
      className={`fixed inset-0 bg-white has-[>div>.bg-black]:bg-black outline-none transition duration-250 ease-out motion-reduce:translate-none ${way}`}
    >
      <div className="mx-auto h-full max-w-[600px]">{children}</div>
    </main>,
    document.body,
  )
}

function OverlayPlace({ entry, isFirst }: { entry: OverlayEntry; isFirst: boolean }) {
  const { id, open, shape, component, args } = entry
  const place = useMemo(() => ({ id, open }), [id, open])
  const isReady = useIsLoaded(shape === 'dialog' || isFirst ? undefined : component)
  if (!isReady) return null
  return (
    <OverlayContext value={place}>
      {shape === 'dialog' ? (
        <LazyComponent component={component} args={args} as="Dialog" />
      ) : (
        <Surface shape={shape} open={open} isFirst={isFirst}>
          <LazyComponent component={component} args={args} as="Screen" />
        </Surface>
      )}
    </OverlayContext>
  )
}

export function OverlayHost() {
  useEffect(() => {
    document.addEventListener('focusin', remember)
    return () => document.removeEventListener('focusin', remember)
  }, [])
  const entries = overlaysProvider((state) => state.entries)
  const [first] = useState(entries)
  return entries.map((entry) => (
    <OverlayPlace key={entry.id} entry={entry} isFirst={first.some(({ id }) => id === entry.id)} />
  ))
}
