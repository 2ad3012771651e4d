import type { ComponentType } from 'react'

import type { Texts } from '#/l10n'

import { lazyLoader, type LazyLoader } from './lazy-loader'

/** The menu at the right of the top bar. */
export type TopRightType = 'none' | 'common' | 'community' | 'board' | 'postView'

interface ChromeConditions {
  readonly isSignedIn: boolean
  readonly isFirstPage: boolean
  readonly hasWayBack: boolean
}

/** The bars around a page. They are part of the page table, because its skeleton needs them before the page is loaded. */
export interface PageChrome {
  readonly showPortal: boolean
  readonly showTopMenu: (conditions: ChromeConditions) => boolean
  readonly showBottomNavigation: boolean
  readonly showMyPoint: boolean
  readonly topRightMenu: TopRightType
  /** Undefined if the page has none, or sets it with `usePageTitle` because it depends on data. */
  readonly pageTitle?: (t: Texts) => string
}

const defaultChrome: PageChrome = {
  showPortal: true,
  showTopMenu: () => true,
  showBottomNavigation: true,
  showMyPoint: true,
  topRightMenu: 'common',
}

/** An entry of a page stack. `key` distinguishes two entries of the same kind. */
export interface PageEntry {
  readonly kind: string
  readonly args: object
  readonly key: string
  readonly component: LazyLoader
  readonly chrome: PageChrome
}

type Shown = Pick<PageEntry, 'kind' | 'args'>

interface PageOf<Args extends object> {
  (...args: [keyof Args] extends [never] ? [] : [Args]): PageEntry
  readonly kind: string
  readonly chrome: PageChrome
  readonly preload: () => Promise<boolean>
}

let lastKey = 0

/** An entry of the page table. The component is fetched when the page is first shown. */
export function page<Args extends object = Record<never, never>>(
  kind: string,
  ownChrome: Partial<PageChrome>,
  load: () => Promise<ComponentType<Args>>,
): PageOf<Args> {
  const component = lazyLoader(load)
  const chrome = { ...defaultChrome, ...ownChrome }
  const make = (args: Args = {} as Args): PageEntry => ({ kind, args, key: `${kind}-${++lastKey}`, component, chrome })
  return Object.assign(make, { kind, chrome, preload: component.preload }) as PageOf<Args>
}

/** Whether `current` shows the requested page. It may have additional args, such as a title for its skeleton. */
export function isSamePage(current: Shown | undefined, { kind, args }: Shown): boolean {
  const currentArgs = new Map<string, unknown>(Object.entries(current?.args ?? {}))
  return current?.kind === kind && Object.entries(args).every(([name, value]) => currentArgs.get(name) === value)
}
