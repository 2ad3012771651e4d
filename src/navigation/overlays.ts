import type { ComponentType } from 'react'
import { create } from 'zustand'

import { currentUserId, onUserChange } from '#/backend/session'

import { lazyLoader, type LazyLoader } from './lazy-loader'

/** A dialog or sheet lies over the page and brings its own look; the others fill the screen. */
type OverlayShape = 'dialog' | 'page' | 'drawer'

/** What lies over the page: dialogs, sheets, full-screen pages and the drawer, the last one on top. */
export interface OverlayEntry {
  readonly id: number
  readonly kind: string
  readonly args: object
  readonly shape: OverlayShape
  /** False while it plays its way out. */
  readonly open: boolean
  /** Who was signed in when it opened. */
  readonly openedBy: string | null
  readonly component: LazyLoader
}

interface OverlayRequest<Answer> extends Omit<OverlayEntry, 'id' | 'open' | 'openedBy'> {
  /** Never there: it carries the type of the answer. */
  readonly answer?: Answer
}

interface OverlayOf<Args extends object, Answer> {
  (...args: [keyof Args] extends [never] ? [] : [Args]): OverlayRequest<Answer>
  readonly kind: string
  readonly preload: () => Promise<boolean>
}

const exitTime = 300

export const overlaysProvider = create<{ readonly entries: readonly OverlayEntry[] }>(() => ({ entries: [] }))

const answers = new Map<number, (answer: unknown) => void>()
const waiting = new Map<number, Promise<unknown>>()
const backHandlers = new Map<number, () => void>()
let lastId = 0

const define =
  (shape: OverlayShape) =>
  <Args extends object = Record<never, never>, Answer = void>(
    kind: string,
    load: () => Promise<ComponentType<Args>>,
  ) => {
    const component = lazyLoader(load)
    const make = (args: Args = {} as Args): OverlayRequest<Answer> => ({ kind, args, shape, component })
    return Object.assign(make, { kind, preload: component.preload }) as OverlayOf<Args, Answer>
  }

/** A dialog or a sheet. */
export const overlay = define('dialog')

/** A page over the whole screen. */
export const fullScreenPage = define('page')

/** Fills the screen as well, and comes from the side of the button that opens it. */
export const drawer = define('drawer')

function isSame(entry: OverlayEntry, { component, args }: OverlayRequest<unknown>): boolean {
  const [before, after] = [Object.entries(entry.args), new Map<string, unknown>(Object.entries(args))]
  return (
    entry.component === component &&
    before.length === after.size &&
    before.every(([name, value]) => Object.is(value, after.get(name)))
  )
}

/** Lays it over everything and waits for its answer; a dismissed one answers `undefined`. */
export function show<Answer>(request: OverlayRequest<Answer>): Promise<Answer | undefined> {
  const top = topOverlay()
  // A double tap asks twice for the same thing.
  if (top && isSame(top, request)) return waiting.get(top.id) as Promise<Answer | undefined>
  const entry: OverlayEntry = { ...request, id: ++lastId, open: true, openedBy: currentUserId() }
  overlaysProvider.setState(({ entries }) => ({ entries: [...entries, entry] }))
  const answer = new Promise((resolve) => answers.set(entry.id, resolve))
  waiting.set(entry.id, answer)
  return answer as Promise<Answer | undefined>
}

export function closeOverlay(id: number, answer?: unknown): void {
  const resolve = answers.get(id)
  if (!resolve) return
  answers.delete(id)
  waiting.delete(id)
  backHandlers.delete(id)
  overlaysProvider.setState(({ entries }) => ({
    entries: entries.map((entry) => (entry.id === id ? { ...entry, open: false } : entry)),
  }))
  setTimeout(
    () => overlaysProvider.setState(({ entries }) => ({ entries: entries.filter((entry) => entry.id !== id) })),
    exitTime,
  )
  resolve(answer)
}

/** Lets the pages be seen while some of what lies over them waits as it is, or brings it back. */
export function setOverlaysHidden(ids: readonly number[], isAside: boolean): void {
  const isMeant = ({ id }: OverlayEntry) => ids.includes(id) && answers.has(id)
  overlaysProvider.setState(({ entries }) => ({
    entries: entries.map((entry) => (isMeant(entry) ? { ...entry, open: !isAside } : entry)),
  }))
}

/** Closes everything of these kinds, or everything; sign-in ends so. What was set aside is left alone. */
export function closeOverlays(...kinds: readonly string[]): void {
  for (const { id, kind, open } of overlaysProvider.getState().entries) {
    if (open && (kinds.length === 0 || kinds.includes(kind))) closeOverlay(id)
  }
}

// What one person has opened is not for the next, who may have signed in in another tab.
onUserChange((userId) => {
  if (userId === null) return
  for (const { id, openedBy } of overlaysProvider.getState().entries) {
    if (openedBy !== null && openedBy !== userId) closeOverlay(id)
  }
})

/** While set, "back" runs this in place of closing the overlay. */
export function setBackHandler(id: number, handler: (() => void) | undefined): void {
  if (handler) backHandlers.set(id, handler)
  else backHandlers.delete(id)
}

export const topOverlay = (): OverlayEntry | undefined =>
  overlaysProvider.getState().entries.findLast((entry) => entry.open)

/** Whether the pages below cannot be seen for it. */
export const fillsScreen = ({ open, shape }: OverlayEntry): boolean => open && shape !== 'dialog'

/** Lets the page on top be seen. A dialog over it is what the person is doing there, and stays. */
export function revealTopPage(): void {
  if (overlaysProvider.getState().entries.some(fillsScreen)) closeOverlays()
}

/** Waits until nothing lies over the page. */
export const whenNoOverlay = (): Promise<void> =>
  new Promise((resolve) => {
    const look = () => {
      if (topOverlay()) return
      stop()
      resolve()
    }
    const stop = overlaysProvider.subscribe(look)
    look()
  })

/** "Back" for what lies on top; false when nothing lies over the page. */
export function backFromOverlay(): boolean {
  const top = topOverlay()
  if (!top) return false
  const handler = backHandlers.get(top.id)
  if (handler) handler()
  else closeOverlay(top.id)
  return true
}
