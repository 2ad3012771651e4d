// Zustand store of portals, page stacks and bars.
import { create } from 'zustand'

import { globalStorage } from '#/platform/preferences'

import type { PageEntry } from './page'
import { loginPage, myPage, voteHomePage } from './page-table'
import { pageForBottomIndex, tabOf, type PortalType } from './portals'

export interface Navigation {
  readonly portalType: PortalType
  readonly picBottomNavigationIndex: number
  readonly voteBottomNavigationIndex: number
  readonly communityBottomNavigationIndex: number
  readonly novelBottomNavigationIndex: number
  /** The kind of the page that was opened last, for error reports. */
  readonly currentScreen: string
  /** Set by the top page with `usePageTitle`. */
  readonly pageTitle: string
  /** The pages of the current portal, whichever it is. The last one is on top. */
  readonly voteNavigationStack: readonly PageEntry[]
  /** The portal that the user was in before a deep link switched it. */
  readonly cameFrom: PortalState | null
  readonly drawerNavigationStack: readonly PageEntry[]
  readonly signUpNavigationStack: readonly PageEntry[]
}

/** The state of a portal that the user can return to. */
type PortalState = Pick<Navigation, 'portalType' | 'voteNavigationStack' | 'currentScreen' | 'cameFrom'>

type BottomIndex =
  | 'voteBottomNavigationIndex'
  | 'picBottomNavigationIndex'
  | 'communityBottomNavigationIndex'
  | 'novelBottomNavigationIndex'

/** The bottom bar that a portal uses. Goong-hap shares the community's. */
const families = {
  vote: { portal: 'vote', index: 'voteBottomNavigationIndex', home: 'VoteHomeScreen' },
  goongHap: { portal: 'community', index: 'communityBottomNavigationIndex', home: 'GoongHapHomeScreen' },
  pic: { portal: 'pic', index: 'picBottomNavigationIndex', home: 'PicHomeScreen' },
  community: { portal: 'community', index: 'communityBottomNavigationIndex', home: 'CommunityHomeScreen' },
  novel: { portal: 'novel', index: 'novelBottomNavigationIndex', home: 'NovelHomeScreen' },
} as const satisfies Record<PortalType, { portal: PortalType; index: BottomIndex; home: string }>

const firstPage = (portal: PortalType): readonly PageEntry[] => [pageForBottomIndex(portal, 0) ?? voteHomePage()]

const initialNavigation = (): Navigation => ({
  portalType: 'vote',
  picBottomNavigationIndex: 0,
  voteBottomNavigationIndex: 0,
  communityBottomNavigationIndex: 0,
  novelBottomNavigationIndex: 0,
  currentScreen: 'VoteHomeScreen',
  pageTitle: '',
  voteNavigationStack: firstPage('vote'),
  cameFrom: null,
  drawerNavigationStack: [myPage()],
  signUpNavigationStack: [loginPage()],
})

/** Not persisted: each start begins at the home of the vote portal. */
export const navigationInfoProvider = create<Navigation>(initialNavigation)

const { getState: navigation, setState: publish } = navigationInfoProvider

/** The page on top of the portal's stack, which is never empty. */
export const topPage = ({ voteNavigationStack }: Navigation): PageEntry => voteNavigationStack.at(-1)!

/** Returns the selected tab: that of the visible page if it has one, else the last chosen one. */
export function bottomIndexOf(state: Navigation): number {
  const tab = tabOf(state.portalType, topPage(state).kind)
  return tab < 0 ? state[families[state.portalType].index] : tab
}

export function setPortal(portal: PortalType): void {
  const { index, home } = families[portal]
  publish({
    portalType: portal,
    voteNavigationStack: firstPage(portal),
    currentScreen: home,
    cameFrom: null,
    [index]: 0,
  })
  void globalStorage.saveData('portalString', portal)
}

/** Switches the portal for a deep link. Back navigation from its first page returns to the previous portal. */
export function visitPortal(portal: PortalType): void {
  const { portalType, voteNavigationStack, currentScreen, cameFrom } = navigation()
  setPortal(portal)
  publish({
    cameFrom: portalType === portal ? cameFrom : { portalType, voteNavigationStack, currentScreen, cameFrom },
  })
}

export function setBottomNavigationIndex(position: number): void {
  const { portal, index, home } = families[navigation().portalType]
  const page = pageForBottomIndex(portal, position)
  if (!page) return
  const currentScreen = portal === 'pic' || portal === 'novel' ? home : page.kind
  publish({ voteNavigationStack: [page], [index]: position, currentScreen })
  void globalStorage.saveData(index, String(position))
}

export function push(page: PageEntry): void {
  publish((state) => ({
    voteNavigationStack: [...state.voteNavigationStack, page],
    currentScreen: page.kind,
  }))
}

/** Replaces a page of the stack, wherever it is. Does nothing if it is no longer there. */
export function replacePage(key: string, page: PageEntry): void {
  publish(({ voteNavigationStack }) => ({
    voteNavigationStack: voteNavigationStack.map((entry) => (entry.key === key ? page : entry)),
  }))
}

/** Does nothing if the top page is of the same kind. */
export function pushCommunityPage(page: PageEntry): void {
  if (topPage(navigation()).kind !== page.kind) push(page)
}

/** Returns the state after going back one page, or null. */
function previousState({ voteNavigationStack, cameFrom }: Navigation): Partial<Navigation> | null {
  const stack = voteNavigationStack.slice(0, -1)
  const top = stack.at(-1)
  return top ? { voteNavigationStack: stack, currentScreen: top.kind } : cameFrom
}

export const canGoBack = (state: Navigation): boolean => previousState(state) !== null

/** Goes back one page, or to the previous portal. Returns false if there is nothing to go back to. */
export function goBack(): boolean {
  const previous = previousState(navigation())
  if (!previous) return false
  publish(previous)
  return true
}

/** Removes a page from the stack, wherever it is. Does nothing if it is no longer there. */
export function leavePage(key: string): void {
  const stack = navigation().voteNavigationStack
  if (stack.at(-1)?.key === key) goBack()
  else if (stack.length > 1) publish({ voteNavigationStack: stack.filter((page) => page.key !== key) })
}

export const setPageTitle = (pageTitle: string) => publish({ pageTitle })
