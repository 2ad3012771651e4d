/*
 * Renders the entries of the overlay store as dialogs or full-screen surfaces, and offers hooks to
 * the components inside them. `OverlayHost` turns each entry into an `OverlayItem`, which passes
 * the entry's id and open flag down through a context. The hooks compare that id with the store to
 * tell whether their overlay is on top or covered, and use it to close the overlay or take over
 * back navigation. An entry that is no longer open stays rendered until it leaves the store, which
 * gives a surface time for its exit transition.
 */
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

import { rememberFocusedElements, useFocusBefore } from './focus'
import { LazyComponent, useIsLoaded } from './LazyComponent'
import { closeOverlay, fillsScreen, overlaysProvider, setBackHandler, type OverlayEntry } from './overlays'
import { markAppeared } from './stray-taps'

interface OverlayInfo {
  readonly id: number
  readonly open: boolean
}

const OverlayContext = createContext<OverlayInfo | null>(null)

interface Overlay<Result> {
  readonly open: boolean
  readonly isTop: boolean
  readonly close: (result?: Result) => void
}

export function useOverlay<Result = void>(): Overlay<Result> {
  const overlay = use(OverlayContext)
  if (!overlay) throw new Error('useOverlay works only in an overlay that show() has opened')
  // Closing entries are skipped, so the overlay below becomes the top one as soon as the one above
  // starts to close.
  const isTop = overlaysProvider(({ entries }) => entries.findLast((entry) => entry.open)?.id === overlay.id)
  const { id, open } = overlay
  return useMemo(() => ({ open, isTop, close: (result?: Result) => closeOverlay(id, result) }), [id, open, isTop])
}

/** Runs `handler` on back navigation instead of closing the overlay. Undefined restores the default. */
export function useOverlayBack(handler: (() => void) | undefined): void {
  const overlay = use(OverlayContext)
  const latest = useRef(handler)
  // Has no dependency list, so it runs after every render: the callback registered below stays the
  // same but calls the newest handler.
  useLayoutEffect(() => {
    latest.current = handler
  })
  const id = overlay?.id
  // Only gaining or losing a handler registers again. An inline function, new on each render, does
  // not.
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
  // An effect event sees the latest `onShown` without being a dependency, so a new callback does
  // not count as being shown again.
  const run = useEffectEvent(() => onShown?.())
  useEffect(() => {
    if (!isTop) return
    // If the overlay gets to the top while the application is in the background, the first run
    // waits for the resume.
    if (document.visibilityState === 'visible') run()
    return onResume(() => run())
  }, [isTop])
}

/** Whether the calling component is visible: no full-screen overlay is above it. */
export function useHasNoOverlay(): boolean {
  const overlay = use(OverlayContext)
  return overlaysProvider(({ entries }) => {
    const top = entries.findLast(fillsScreen)
    // Relies on later overlays having greater ids. If the topmost full-screen overlay is 3,
    // components in overlay 2 are covered, while those in 3 and in an open dialog 4 are visible.
    // Outside an overlay, one full-screen entry is enough to cover the caller.
    return overlay ? overlay.open && (top === undefined || top.id <= overlay.id) : top === undefined
  })
}

/**
 * The `starting:` styles hold only for the first style of a new element, which then moves to its
 * resting place. The exit classes have no such variant, because they are the end of the movement.
 */
const enterFrom = { page: 'starting:translate-y-48 starting:opacity-0', drawer: 'starting:-translate-x-full' }
const exitTo = { page: 'translate-y-48 opacity-0', drawer: '-translate-x-full' }

interface SurfaceProps {
  readonly shape: 'page' | 'drawer'
  readonly open: boolean
  /** Opened by a deep link at the start: shown from the first frame on, without a transition. */
  readonly isFirst: boolean
  readonly children: ReactNode
}

/** A full-screen overlay. Takes the focus and returns it at the end. Hidden from screen readers during its exit transition. */
function Surface({ shape, open, isFirst, children }: SurfaceProps) {
  const surface = useRef<HTMLElement>(null)
  const hasNoOverlay = useHasNoOverlay()
  const focusBefore = useFocusBefore()
  useLayoutEffect(() => {
    // The surface itself takes the focus, which its `tabIndex` of -1 permits without making it a
    // tab stop.
    surface.current?.focus()
    return () => focusBefore()?.focus()
  }, [focusBefore])
  useLayoutEffect(() => {
    if (open) markAppeared(surface.current)
  }, [open])
  const transition = open ? (isFirst ? '' : enterFrom[shape]) : exitTo[shape]
  // The portal moves only the DOM nodes. In the React tree the children stay below
  // `OverlayContext`, so their hooks still find it.
  return createPortal(
    <main
      ref={surface}
      tabIndex={-1}
      inert={!open || !hasNoOverlay}
      aria-hidden={!open}
      className={`fixed inset-0 bg-white has-[>div>.bg-black]:bg-black outline-none transition duration-250 ease-out motion-reduce:translate-none ${transition}`}
    >
      <div className="mx-auto h-full max-w-[600px]">{children}</div>
    </main>,
    document.body,
  )
}

function OverlayItem({ entry, isFirst }: { entry: OverlayEntry; isFirst: boolean }) {
  const { id, open, shape, component, args } = entry
  const overlay = useMemo(() => ({ id, open }), [id, open])
  // With undefined, `useIsLoaded` is true at once: a dialog or a first overlay appears
  // immediately, with the loading fallback if its code is missing. Others stay unrendered until
  // their code is loaded or `MAX_HOLD_TIME` has passed, so that they do not slide in empty.
  const isReady = useIsLoaded(shape === 'dialog' || isFirst ? undefined : component)
  if (!isReady) return null
  return (
    <OverlayContext value={overlay}>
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
  useEffect(rememberFocusedElements, [])
  const entries = overlaysProvider((state) => state.entries)
  // State keeps the entries of the first render. Overlays added later are not among them and get
  // their enter transition.
  const [first] = useState(entries)
  return entries.map((entry) => (
    <OverlayItem key={entry.id} entry={entry} isFirst={first.some(({ id }) => id === entry.id)} />
  ))
}
