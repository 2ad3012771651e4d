// Store of dialogs, sheets and full-screen pages. `show()` opens one and resolves to its result.

import type { ComponentType } from 'react'
import { create } from 'zustand'

import { currentUserId, onUserChange } from '#/backend/session'

import { lazyLoader, type LazyLoader } from './lazy-loader'

/** Dialogs and sheets have their own layout. The others fill the screen. */
type OverlayShape = 'dialog' | 'page' | 'drawer'

/** An open overlay. The last entry is on top. */
export interface OverlayEntry {
  readonly id: number
  /** The name of the component. */
  readonly kind: string
  readonly args: object
  readonly shape: OverlayShape
  /** False during the exit transition, and while it is hidden. */
  readonly open: boolean
  /** The id of the user who was signed in when it was opened. */
  readonly openedBy: string | null
  readonly component: LazyLoader
}

interface OverlayRequest<Result> extends Omit<OverlayEntry, 'id' | 'open' | 'openedBy'> {
  /** Phantom type: always undefined, only gives `show()` the type of the result. */
  readonly result?: Result
}

interface OverlayOf<Args extends object, Result> {
  (...args: [keyof Args] extends [never] ? [] : [Args]): OverlayRequest<Result>
  readonly kind: string
  readonly preload: () => Promise<boolean>
}

/** In milliseconds. */
const EXIT_TIME = 300

export const overlaysProvider = create<{ readonly entries: readonly OverlayEntry[] }>(() => ({ entries: [] }))

const resolvers = new Map<number, (result: unknown) => void>()
const results = new Map<number, Promise<unknown>>()
const backHandlers = new Map<number, () => void>()
let lastId = 0

const define =
  (shape: OverlayShape) =>
  <Args extends object = Record<never, never>, Result = void>(
    kind: string,
    load: () => Promise<ComponentType<Args>>,
  ) => {
    const component = lazyLoader(load)
    const make = (args: Args = {} as Args): OverlayRequest<Result> => ({ kind, args, shape, component })
    return Object.assign(make, { kind, preload: component.preload }) as OverlayOf<Args, Result>
  }

/** Defines a dialog or a sheet. */
export const overlay = define('dialog')

/** Defines a full-screen page. */
export const fullScreenPage = define('page')

/** Defines a full-screen page that slides in from the side. */
export const drawer = define('drawer')

function isSame(entry: OverlayEntry, { component, args }: OverlayRequest<unknown>): boolean {
  const [before, after] = [Object.entries(entry.args), new Map<string, unknown>(Object.entries(args))]
  return (
    entry.component === component &&
    before.length === after.size &&
    before.every(([name, value]) => Object.is(value, after.get(name)))
  )
}

/** Opens an overlay. Resolves to its result, or to undefined if the user dismisses it. */
export function show<Result>(request: OverlayRequest<Result>): Promise<Result | undefined> {
  const top = topOverlay()
  // A double tap opens the same overlay twice: both calls get the result.
  if (top && isSame(top, request)) return results.get(top.id) as Promise<Result | undefined>
  const entry: OverlayEntry = { ...request, id: ++lastId, open: true, openedBy: currentUserId() }
  overlaysProvider.setState(({ entries }) => ({ entries: [...entries, entry] }))
  const result = new Promise((resolve) => resolvers.set(entry.id, resolve))
  results.set(entry.id, result)
  return result as Promise<Result | undefined>
}

export function closeOverlay(id: number, result?: unknown): void {
  const resolve = resolvers.get(id)
  if (!resolve) return
  resolvers.delete(id)
  results.delete(id)
  backHandlers.delete(id)
  overlaysProvider.setState(({ entries }) => ({
    entries: entries.map((entry) => (entry.id === id ? { ...entry, open: false } : entry)),
  }))
  setTimeout(
    () => overlaysProvider.setState(({ entries }) => ({ entries: entries.filter((entry) => entry.id !== id) })),
    EXIT_TIME,
  )
  resolve(result)
}

/** Hides overlays without closing them, or shows them again. */
export function setOverlaysHidden(ids: readonly number[], isHidden: boolean): void {
  const isAffected = ({ id }: OverlayEntry) => ids.includes(id) && resolvers.has(id)
  overlaysProvider.setState(({ entries }) => ({
    entries: entries.map((entry) => (isAffected(entry) ? { ...entry, open: !isHidden } : entry)),
  }))
}

/** Closes the visible overlays of these kinds, or all visible ones. Hidden overlays stay. */
export function closeOverlays(...kinds: readonly string[]): void {
  for (const { id, kind, open } of overlaysProvider.getState().entries) {
    if (open && (kinds.length === 0 || kinds.includes(kind))) closeOverlay(id)
  }
}

// Closes the overlays of the previous user when another user signs in, which can happen in another tab.
onUserChange((userId) => {
  if (userId === null) return
  for (const { id, openedBy } of overlaysProvider.getState().entries) {
    if (openedBy !== null && openedBy !== userId) closeOverlay(id)
  }
})

/** Runs on back navigation instead of closing the overlay. Undefined restores the default. */
export function setBackHandler(id: number, handler: (() => void) | undefined): void {
  if (handler) backHandlers.set(id, handler)
  else backHandlers.delete(id)
}

export const topOverlay = (): OverlayEntry | undefined =>
  overlaysProvider.getState().entries.findLast((entry) => entry.open)

export const fillsScreen = ({ open, shape }: OverlayEntry): boolean => open && shape !== 'dialog'

/** Closes all overlays if one of them hides the page. Dialogs alone stay, because the user may be working in them. */
export function revealTopPage(): void {
  if (overlaysProvider.getState().entries.some(fillsScreen)) closeOverlays()
}

/** Resolves when no overlay is open. */
export const whenNoOverlay = (): Promise<void> =>
  new Promise((resolve) => {
    const check = () => {
      if (topOverlay()) return
      stop()
      resolve()
    }
    const stop = overlaysProvider.subscribe(check)
    check()
  })

/** Runs the back navigation of the top overlay. Returns false if there is none. */
export function backFromOverlay(): boolean {
  const top = topOverlay()
  if (!top) return false
  const handler = backHandlers.get(top.id)
  if (handler) handler()
  else closeOverlay(top.id)
  return true
}
