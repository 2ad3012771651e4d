import type { ComponentType } from 'react'

import { lazyLoader, type LazyLoader } from './lazy-loader'

/** What a page of the stack is: its kind, what it shows, and a key that keeps two of a kind apart. */
export interface PageEntry {
  readonly kind: string
  readonly args: object
  readonly key: string
  readonly component: LazyLoader
}

type Shown = Pick<PageEntry, 'kind' | 'args'>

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
  const component = lazyLoader(load)
  const make = (args: Args = {} as Args): PageEntry => ({ kind, args, key: `${kind}-${++lastKey}`, component })
  return Object.assign(make, { kind, preload: component.preload }) as PageOf<Args>
}

/** Whether what lies there shows what somebody asks for. It may have been told more, such as a title to begin with. */
export function isSamePage(there: Shown | undefined, { kind, args }: Shown): boolean {
  const known = new Map<string, unknown>(Object.entries(there?.args ?? {}))
  return there?.kind === kind && Object.entries(args).every(([name, value]) => known.get(name) === value)
}
