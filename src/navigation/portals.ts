/*
 * Describes each portal by its colour and its bottom tabs, and translates between tabs and pages.
 * `tabOf` goes from a kind to an index, reading the `kind` attached to a page constant, and
 * `pageForBottomIndex` goes from an index to a new page entry. Both depend on the order of
 * `bottomNavigationItems`.
 */
import type { TextKey } from '#/l10n'

import type { PageEntry } from './page'
import {
  boardListPage,
  communityHomePage,
  communityMyPage,
  galleryPage,
  goonghapListPage,
  homePage,
  novelPage,
  picHomePage,
  storePage,
  voteListPage,
  voteMediaListPage,
} from './page-table'

/**
 * `screenInfoMap` is a `Record` over these names, so a new portal does not compile until it has an
 * entry there.
 */
export type PortalType = 'vote' | 'goongHap' | 'pic' | 'community' | 'novel'

interface BottomNavigationItem {
  /** For screen readers, because the bar shows only icons. */
  readonly title: TextKey
  readonly icon: 'home' | 'vote' | 'media' | 'store' | 'gallery' | 'board' | 'my'
  /**
   * A function rather than an entry, because each call creates an entry with its own key.
   */
  readonly page: () => PageEntry
  /**
   * Only data: `pageForBottomIndex` does not check it, so its callers must.
   */
  readonly needLogin?: boolean
}

interface ScreenInfo {
  readonly mainColor: string
  /** Whether the main colour needs dark icons and titles. */
  readonly isLight: boolean
  readonly bottomNavigationItems: readonly BottomNavigationItem[]
}

const violet = { mainColor: 'var(--color-primary)', isLight: false }

export const screenInfoMap: Readonly<Record<PortalType, ScreenInfo>> = {
  vote: {
    mainColor: 'var(--color-secondary)',
    isLight: true,
    bottomNavigationItems: [
      { title: 'navHome', icon: 'home', page: homePage },
      { title: 'navVote', icon: 'vote', page: voteListPage },
      { title: 'navMedia', icon: 'media', page: voteMediaListPage },
      { title: 'navStore', icon: 'store', page: storePage },
    ],
  },
  goongHap: {
    ...violet,
    bottomNavigationItems: [{ title: 'goonghapPageTitle', icon: 'media', page: () => goonghapListPage({}) }],
  },
  pic: {
    ...violet,
    bottomNavigationItems: [
      { title: 'navHome', icon: 'home', page: picHomePage },
      { title: 'navGallery', icon: 'gallery', page: galleryPage },
      { title: 'navStore', icon: 'store', page: storePage },
    ],
  },
  community: {
    mainColor: 'var(--color-sub)',
    isLight: true,
    bottomNavigationItems: [
      { title: 'navHome', icon: 'media', page: communityHomePage },
      { title: 'navBoard', icon: 'board', page: boardListPage },
      { title: 'navMy', icon: 'my', page: communityMyPage, needLogin: true },
      { title: 'navStore', icon: 'store', page: storePage },
    ],
  },
  novel: {
    mainColor: 'var(--color-point)',
    isLight: true,
    bottomNavigationItems: [{ title: 'navHome', icon: 'media', page: novelPage }],
  },
}

/** Returns the index of the tab for a kind of page, or -1. */
export const tabOf = (portal: PortalType, kind: string | undefined): number =>
  screenInfoMap[portal].bottomNavigationItems.findIndex(({ page }) => 'kind' in page && page.kind === kind)

/**
 * The position differs by portal: 3 in 'vote' and 'community', 2 in 'pic', and -1 in 'goongHap'
 * and 'novel'.
 */
export const storeTabOf = (portal: PortalType): number => tabOf(portal, storePage.kind)

/**
 * An index without a tab, including the -1 from `tabOf`, gives undefined.
 */
export const pageForBottomIndex = (portal: PortalType, index: number): PageEntry | undefined =>
  screenInfoMap[portal].bottomNavigationItems[index]?.page()
