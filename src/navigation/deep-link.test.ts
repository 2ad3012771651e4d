import { beforeEach, expect, test, vi } from 'vitest'

import { handleDeepLink } from './deep-link'
import { navigationInfoProvider, setPortal } from './navigation-info'
import { closeOverlays, overlaysProvider, show } from './overlays'
import { myPageDrawer } from './page-table'
import type { PortalType } from './portals'

beforeEach(() => {
  vi.stubGlobal('localStorage', { setItem: () => {}, getItem: () => null })
})

/** The pages of the portal shown, and what lies over them. */
function place(): string {
  const { portalType, voteNavigationStack } = navigationInfoProvider.getState()
  const pages = [...voteNavigationStack, ...overlaysProvider.getState().entries.filter((entry) => entry.open)].map(
    ({ kind, args }) => kind + Object.values(args).join(),
  )
  return `${portalType}: ${pages.join(' > ')}`
}

test.each<[PortalType, string, string]>([
  ['vote', 'https://quorvi.test/vote/detail/12', 'vote: HomePage > VoteDetailPage12'],
  ['vote', 'https://quorvi.test/app/#/vote/detail/7?type=achieve', 'vote: HomePage > VoteDetailAchievePage7'],
  ['vote', 'quorvi://vote/detail/12', 'vote: HomePage > VoteDetailPage12'],
  ['vote', 'https://quorvi.test/vote/detail/12#top', 'vote: HomePage > VoteDetailPage12'],
  ['community', '/vote/detail/12', 'community: CommunityHomePage > VoteDetailPage12'],
  ['goongHap', 'vote/list', 'vote: HomePage > VoteListPage'],
  ['pic', 'notice/5', 'pic: PicHomePage > NoticeDetailPage5'],
  ['vote', 'community/home', 'community: CommunityHomePage'],
  ['vote', 'community/board_detail/3', 'community: CommunityHomePage > BoardHomePage3'],
  ['vote', 'community/board_detail/abc', 'community: CommunityHomePage'],
  ['vote', 'post/a%20b', 'vote: HomePage > PostDetailScreena b'],
  ['vote', 'post/', 'vote: HomePage'],
  ['vote', 'vote/detail/0', 'vote: HomePage'],
  ['vote', 'vote/detail', 'vote: HomePage'],
  ['vote', 'vote', 'vote: HomePage'],
  ['pic', '/pic-camera', 'pic: PicHomePage > PicCameraScreen'],
  ['vote', '/purchase', 'vote: HomePage > PurchaseScreen'],
  ['vote', 'vote/%', 'vote: HomePage'],
])('in the portal %s the link %s leads to %s', (portal, link, expected) => {
  closeOverlays()
  setPortal(portal)
  handleDeepLink(link)
  expect(place()).toBe(expected)
})

test('a link is seen whatever lies over the page', () => {
  setPortal('vote')
  void show(myPageDrawer())
  handleDeepLink('notice/8')
  expect(place()).toBe('vote: HomePage > NoticeDetailPage8')
})

test('in the community a link leads from one vote to another, and not to the same once more', () => {
  setPortal('community')
  for (const link of ['vote/detail/5', 'vote/detail/12', '/vote/detail/12']) handleDeepLink(link)
  expect(place()).toBe('community: CommunityHomePage > VoteDetailPage5 > VoteDetailPage12')
})

test('the same link twice in a row counts once', () => {
  vi.useFakeTimers()
  setPortal('vote')
  handleDeepLink('vote/detail/1')
  vi.advanceTimersByTime(1_999)
  handleDeepLink('vote/detail/1')
  expect(navigationInfoProvider.getState().voteNavigationStack).toHaveLength(2)
  vi.advanceTimersByTime(1)
  handleDeepLink('vote/detail/1')
  expect(navigationInfoProvider.getState().voteNavigationStack).toHaveLength(3)
  vi.useRealTimers()
})
