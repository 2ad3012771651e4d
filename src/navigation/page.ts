import { lazy, type ComponentType } from 'react'

/** What a page of the stack is: its kind, what it shows, and a key that keeps two of a kind apart. */
export interface PageEntry {
  readonly kind: string
  readonly args: object
  readonly key: string
  readonly Component: ComponentType<Record<string, unknown>>
}

export interface PageOf<Args extends object> {
  (...args: [keyof Args] extends [never] ? [] : [Args]): PageEntry
  readonly kind: string
  /** Fetches the component ahead of time. */
  readonly preload: () => Promise<unknown>
}

let lastKey = 0

/** An entry of the page table. The component is fetched when the page is first shown. */
export function page<Args extends object = Record<never, never>>(
  kind: string,
  load: () => Promise<unknown>,
): PageOf<Args> {
  const Component = lazy(async () => ({ default: (await load()) as ComponentType<Record<string, unknown>> }))
  const make = (args: Args = {} as Args): PageEntry => ({ kind, args, key: `${kind}-${++lastKey}`, Component })
  return Object.assign(make, { kind, preload: load }) as PageOf<Args>
}
