/*
 * Follows links with handleDeepLink and followAndReturn through the navigation and overlay stores,
 * then compares the portal, pages and open overlays as one line of text. The stores and the record
 * of the last link outlive a test, so each test sets its portal before it follows a link. A
 * repeated text is ignored for two seconds, which is why consecutive links that should take effect
 * differ, if only by a leading slash.
 */
import { QueryObserver } from '@tanstack/react-query'
import { beforeEach, expect, test, vi } from 'vitest'

import { queryClient } from '#/backend/query-client'
import type { PostModel } from '#/models/post'

import { handleDeepLink } from './deep-link'
import { followAndReturn } from './follow-and-return'
import { goBack, navigationInfoProvider, push, setPortal } from './navigation-info'
import { closeOverlays, overlay, overlaysProvider, show, topOverlay } from './overlays'
import { myPageDrawer, notificationsScreen, postViewPage, qnaThreadPage, voteDetailPage } from './page-table'
import type { PortalType } from './portals'

beforeEach(() => {
  vi.stubGlobal('localStorage', { setItem: () => {}, getItem: () => null })
})

/** Returns the current portal with its pages and overlays. */
function place(): string {
  const { portalType, voteNavigationStack } = navigationInfoProvider.getState()
  // Overlays come after the pages, and closed or hidden ones are left out. The arguments are
  // joined by commas, so voteId 12 with portal "vote" reads "VoteDetailPage12,vote".
  const pages = [...voteNavigationStack, ...overlaysProvider.getState().entries.filter((entry) => entry.open)].map(
    ({ kind, args }) => kind + Object.values(args).join(),
  )
  return `${portalType}: ${pages.join(' > ')}`
}

// Bad links fail at different points. "vote/%" throws while it is decoded and "vote" because it
// has one segment; handleDeepLink catches both. "post/" keeps an empty second segment, so it
// counts as unknown and opens nothing. "community/board_detail/abc" has already switched the
// portal when its id is rejected, so the community's home stays.
test.each<[PortalType, string, string]>([
  ['vote', 'https://quorvi.test/vote/detail/12', 'vote: HomePage > VoteDetailPage12,vote'],
  ['vote', 'https://quorvi.test/app/#/vote/detail/7?type=achieve', 'vote: HomePage > VoteDetailAchievePage7,vote'],
  ['vote', 'quorvi://vote/detail/12', 'vote: HomePage > VoteDetailPage12,vote'],
  ['vote', 'https://quorvi.test/vote/detail/12#top', 'vote: HomePage > VoteDetailPage12,vote'],
  ['community', '/vote/detail/12', 'community: CommunityHomePage > VoteDetailPage12,vote'],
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
  ['vote', 'https://quorvi.test/privacy', 'vote: HomePage > PrivacyScreen'],
  ['vote', '/purchase', 'vote: HomePage > PurchaseScreen'],
  ['vote', 'vote/%', 'vote: HomePage'],
])('in the portal %s the link %s opens %s', (portal, link, expected) => {
  // setPortal resets the pages but not the overlays, so a screen left by the row before would show
  // up in the result.
  closeOverlays()
  setPortal(portal)
  handleDeepLink(link)
  expect(place()).toBe(expected)
})

test('the page of a link is visible, whatever overlays were open', () => {
  setPortal('vote')
  void show(myPageDrawer())
  handleDeepLink('notice/8')
  expect(place()).toBe('vote: HomePage > NoticeDetailPage8')
})

test.each<PortalType>(['vote', 'community'])(
  'in the portal %s a link to the top page opens no second one',
  (portal) => {
    closeOverlays()
    setPortal(portal)
    push(voteDetailPage({ voteId: 5, portal: 'vote' }))
    // The first two links match the open vote 5, because a vote link stands for both the normal
    // and the achievement page. The third pushes vote 6. The fourth gets past the duplicate check
    // by its slash and must be stopped by the page comparison.
    for (const link of ['vote/detail/5', 'vote/detail/5?type=achieve', 'vote/detail/6', '/vote/detail/6']) {
      handleDeepLink(link)
    }
    void show(qnaThreadPage({ threadId: 1, title: 'Candy' }))
    // The link knows the thread but no title. The entry with "Candy" must still count as the same
    // page and stay on top.
    handleDeepLink('qna/1')
    expect(place()).toMatch(/HomePage > VoteDetailPage5,vote > VoteDetailPage6,vote > QnaThreadPage1,Candy$/)
  },
)

test('a link to the top page closes full-screen overlays, but not a voting dialog', () => {
  closeOverlays()
  setPortal('vote')
  push(voteDetailPage({ voteId: 3, portal: 'vote' }))
  void show(overlay('VotingDialog', async () => () => null)())
  handleDeepLink('vote/detail/3')
  expect(place()).toBe('vote: HomePage > VoteDetailPage3,vote > VotingDialog')
  void show(myPageDrawer())
  // Without the slash this would be dropped as a duplicate, and the drawer would stay open.
  handleDeepLink('/vote/detail/3')
  expect(place()).toBe('vote: HomePage > VoteDetailPage3,vote')
})

test('a link to the open post refetches that post only', async () => {
  closeOverlays()
  setPortal('community')
  push(postViewPage({ postId: 'p', known: {} as PostModel }))
  const reads: string[] = []
  const stops = ['p', 'other'].map((id) =>
    new QueryObserver(queryClient, { queryKey: ['comments', id], queryFn: () => reads.push(id) }).subscribe(() => {}),
  )
  // Both observers read once when they subscribe. Waiting for that leaves the link as the only
  // cause of the third read.
  await expect.poll(() => queryClient.isFetching()).toBe(0)
  handleDeepLink('post/p')
  expect(topOverlay()).toBeUndefined()
  await expect.poll(() => reads).toEqual(['p', 'other', 'p'])
  // A detour skips the check for an open post, so here the screen opens instead of a refetch.
  followAndReturn('/post/p')
  expect(topOverlay()?.kind).toBe('PostDetailScreen')
  for (const stop of stops) stop()
})

test('back navigation returns to the overlay in which a link was tapped, also if it opened the page below', () => {
  closeOverlays()
  setPortal('vote')
  push(voteDetailPage({ voteId: 9, portal: 'vote' }))
  void show(notificationsScreen())
  followAndReturn('vote/detail/9')
  // The second copy is needed: back navigation removes it, and that brings the hidden overlay
  // back.
  expect(place()).toBe('vote: HomePage > VoteDetailPage9,vote > VoteDetailPage9,vote')
  goBack()
  expect(place()).toBe('vote: HomePage > VoteDetailPage9,vote > NotificationsScreen')
})

test('back navigation after a link returns to the goong-hap portal', () => {
  closeOverlays()
  setPortal('goongHap')
  handleDeepLink('notice/5')
  expect(place()).toBe('vote: HomePage > NoticeDetailPage5')
  // The first step leaves the notice, the second leaves the vote portal's home and restores the
  // state saved in cameFrom.
  goBack()
  goBack()
  expect(place()).toBe('goongHap: GoonghapListPage')
})

test('ignores the same link if it comes again at once', () => {
  vi.useFakeTimers()
  // Resetting the portal leaves one page, so a length of 2 means that the link was opened and 1
  // that it was ignored.
  const follow = () => {
    setPortal('vote')
    handleDeepLink('vote/detail/1')
    return navigationInfoProvider.getState().voteNavigationStack.length
  }
  expect(follow()).toBe(2)
  vi.advanceTimersByTime(1_999)
  expect(follow()).toBe(1)
  // Now 2,000 ms have passed since the opened link. The ignored one in between did not restart the
  // period.
  vi.advanceTimersByTime(1)
  expect(follow()).toBe(2)
  vi.useRealTimers()
})
