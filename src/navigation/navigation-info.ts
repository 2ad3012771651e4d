import { create } from 'zustand'

import { globalStorage } from '#/platform/preferences'

import type { PageEntry } from './page'
import { loginPage, myPage, voteHomePage } from './page-table'
import { pageForBottomIndex, tabOf, type PortalType } from './portals'

/** Everything that the frame needs to draw its bars and its body. */
export interface Navigation {
  readonly portalType: PortalType
  readonly picBottomNavigationIndex: number
  readonly voteBottomNavigationIndex: number
  readonly communityBottomNavigationIndex: number
  readonly novelBottomNavigationIndex: number
  /** The kind of page or home screen last put in front; error reports carry it. */
  readonly currentScreen: string
  /** What the page on top has set with `usePageTitle`. */
  readonly pageTitle: string
  /** The pages of the portal shown, whichever it is; the last one is on top. */
  readonly voteNavigationStack: readonly PageEntry[]
  /** What a link has led away from into another portal. */
  readonly cameFrom: Place | null
  readonly drawerNavigationStack: readonly PageEntry[]
  readonly signUpNavigationStack: readonly PageEntry[]
}

/** A portal as somebody has left it. */
type Place = Pick<Navigation, 'portalType' | 'voteNavigationStack' | 'currentScreen' | 'cameFrom'>

type BottomIndex =
  | 'voteBottomNavigationIndex'
  | 'picBottomNavigationIndex'
  | 'communityBottomNavigationIndex'
  | 'novelBottomNavigationIndex'

/** Whose bottom bar a portal uses: goong-hap has none of its own and takes the community's. */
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

/** Lives for the whole run and starts each time at the vote portal's home. */
export const navigationInfoProvider = create<Navigation>(initialNavigation)

const { getState: navigation, setState: publish } = navigationInfoProvider

/** The page on top of the portal's stack, which is never empty. */
export const topPage = ({ voteNavigationStack }: Navigation): PageEntry => voteNavigationStack.at(-1)!

/** The tab that is marked: that of the page seen, also where a link has laid it over another one, or else the last one chosen. */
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

/** Switches the portal for a link: "back" from its first page leads to where the person was. */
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

/** Puts a page on the stack of the portal shown. */
export function push(page: PageEntry): void {
  publish((state) => ({
    voteNavigationStack: [...state.voteNavigationStack, page],
    currentScreen: page.kind,
  }))
}

/** Puts another page in the place of one, whatever lies over it; a page that has been left is replaced by nothing. */
export function replacePage(key: string, page: PageEntry): void {
  publish(({ voteNavigationStack }) => ({
    voteNavigationStack: voteNavigationStack.map((entry) => (entry.key === key ? page : entry)),
  }))
}

/** The community never lays a page on another of the same kind. */
export function pushCommunityPage(page: PageEntry): void {
  if (topPage(navigation()).kind !== page.kind) push(page)
}

/** What one step back leads to. */
function placeBefore({ voteNavigationStack, cameFrom }: Navigation): Partial<Navigation> | null {
  const stack = voteNavigationStack.slice(0, -1)
  const top = stack.at(-1)
  return top ? { voteNavigationStack: stack, currentScreen: top.kind } : cameFrom
}

export const canGoBack = (state: Navigation): boolean => placeBefore(state) !== null

/** One step back on the portal's stack, and from its first page out of it where a link has led there; else false. */
export function goBack(): boolean {
  const place = placeBefore(navigation())
  if (!place) return false
  publish(place)
  return true
}

/** Takes one page off the stack, whatever lies on it. Where it has been left already, nothing happens. */
export function leavePage(key: string): void {
  const stack = navigation().voteNavigationStack
  if (stack.at(-1)?.key === key) goBack()
  else if (stack.length > 1) publish({ voteNavigationStack: stack.filter((page) => page.key !== key) })
}

export const setPageTitle = (pageTitle: string) => publish({ pageTitle })
