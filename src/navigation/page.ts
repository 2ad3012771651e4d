import type { ComponentType } from 'react'

import { onDemand, type OnDemand } from './on-demand'

/** What a page of the stack is: its kind, what it shows, and a key that keeps two of a kind apart. */
export interface PageEntry {
  readonly kind: string
  readonly args: object
  readonly key: string
  readonly component: OnDemand
}

interface PageOf<Args extends object> {
  (...args: [keyof Args] extends [never] ? [] : [Args]): PageEntry
  readonly kind: string
  /** Fetches the component ahead of time. */
  readonly preload: () => Promise<boolean>
}

let lastKey = 0

/** An entry of the page table. The component is fetched when the page is first shown. */
export function page<Args extends object = Record<never, never>>(
  kind: string,
  load: () => Promise<ComponentType<Args>>,
): PageOf<Args> {
  const component = onDemand(load)
  const make = (args: Args = {} as Args): PageEntry => ({ kind, args, key: `${kind}-${++lastKey}`, component })
  return Object.assign(make, { kind, preload: component.preload }) as PageOf<Args>
}

/** Whether two entries show the same, whenever each was made. */
export const isSamePage = (a: PageEntry | undefined, b: PageEntry): boolean =>
  a?.kind === b.kind && JSON.stringify(a.args) === JSON.stringify(b.args)
