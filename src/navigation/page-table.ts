/*
 * Declares every screen that navigation can open by pairing a kind string with a loader for its
 * component. Constants made with `page` also carry merged chrome, and calling one creates a
 * `PageEntry` with a fresh key for a page stack. Constants made with `fullScreenPage` or `drawer`
 * have no chrome, and calling one creates a request for `show()`. Loaders run through
 * `lazyLoader`, so evaluating this module imports no feature code. The kind and the arguments
 * together decide whether two page entries count as the same page.
 */
import type { ArtistModel } from '#/models/artist'
import type { GoonghapModel } from '#/models/goonghap'
import type { PostModel } from '#/models/post'

import { drawer, fullScreenPage } from './overlays'
import { page, type PageChrome } from './page'

// All pages of the app. Their components are imported when they are first shown. Dialogs are defined where they belong.

/** For overlays with pages of their own: loads the first page together with the overlay. */
async function withPage<Screen>(first: { preload: () => Promise<boolean> }, screen: Promise<Screen>): Promise<Screen> {
  // The caller has already started the import of the screen when it passes the promise, so both
  // downloads run side by side. Only the component is kept: the boolean from `preload()` is
  // dropped, so a false result does not hold back the overlay. A rejected screen import rejects
  // the whole load.
  const [component] = await Promise.all([screen, first.preload()])
  return component
}

/** A top menu with back button and title, and no tabs. */
const onlyTitle: Partial<PageChrome> = { showBottomNavigation: false, topRightMenu: 'none' }

/**
 * Shared by the two vote detail pages. Fields left out here, such as `showMyPoint` and
 * `topRightMenu`, come from `defaultChrome`, because `page` spreads these values over it.
 */
const voteChrome: Partial<PageChrome> = { showPortal: false, showBottomNavigation: false, pageTitle: (t) => t.vote }

// Vote
export const homePage = page('HomePage', { showTopMenu: () => false }, () =>
  import('#/features/vote/home/HomePage').then((module) => module.HomePage),
)
/**
 * An empty object accepts `defaultChrome` as it is: portal bar, top menu, bottom navigation and
 * points are all on, the right menu is 'common', and there is no title.
 */
export const voteHomePage = page('VoteHomePage', {}, () =>
  import('#/features/vote/lists/VoteHomePage').then((module) => module.VoteHomePage),
)
export const voteListPage = page('VoteListPage', { showTopMenu: () => false }, () =>
  import('#/features/vote/lists/VoteListPage').then((module) => module.VoteListPage),
)
export const voteMediaListPage = page('VoteMediaListPage', { showTopMenu: () => false }, () =>
  import('#/features/vote/media/VoteMediaListPage').then((module) => module.VoteMediaListPage),
)
/**
 * Both arguments take part in `isSamePage`. Vote 7 opened with portal 'vote' and vote 7 opened
 * with portal 'pic' are therefore two different pages.
 */
export const voteDetailPage = page<{ voteId: number; portal: 'vote' | 'pic' }>('VoteDetailPage', voteChrome, () =>
  import('#/features/vote/detail/VoteDetailPage').then((module) => module.VoteDetailPage),
)
/**
 * Takes the same arguments as `voteDetailPage`, but its own kind keeps the two apart when entries
 * are compared.
 */
export const voteDetailAchievePage = page<{ voteId: number; portal: 'vote' | 'pic' }>(
  'VoteDetailAchievePage',
  voteChrome,
  () => import('#/features/vote/achieve/VoteDetailAchievePage').then((module) => module.VoteDetailAchievePage),
)

// Store, goong-hap, pictures, community
export const storePage = page('StorePage', { showTopMenu: ({ isFirstPage }) => !isFirstPage }, () =>
  import('#/features/store/StorePage').then((module) => module.StorePage),
)
/**
 * The argument object is required even though `artistId` is optional, so the plain list is
 * `goonghapListPage({})`. In `isSamePage` a request with `{}` matches any open list, since there
 * is no argument to compare, while `{ artistId: 5 }` matches only a list opened with 5.
 */
export const goonghapListPage = page<{ artistId?: number }>(
  'GoonghapListPage',
  { ...onlyTitle, showMyPoint: false, pageTitle: (t) => t.goonghapPageTitle },
  () => import('#/features/readings/list/GoonghapListPage').then((module) => module.GoonghapListPage),
)
/**
 * Keys after the spread win, so a page can start from `onlyTitle` and still add or change single
 * fields.
 */
export const goonghapArtistSelectPage = page(
  'GoonghapArtistSelectPage',
  { ...onlyTitle, pageTitle: (t) => t.viewNewGoonghap },
  () => import('#/features/readings/input/GoonghapArtistSelectPage').then((module) => module.GoonghapArtistSelectPage),
)
/**
 * The argument is a whole model, and `isSamePage` compares it by reference. The same artist loaded
 * again as a new object counts as another page.
 */
export const goonghapInputPage = page<{ artist: ArtistModel }>('GoonghapInputPage', onlyTitle, () =>
  import('#/features/readings/input/GoonghapInputPage').then((module) => module.GoonghapInputPage),
)
export const goonghapLoadingPage = page<{ goonghap: GoonghapModel }>('GoonghapLoadingPage', onlyTitle, () =>
  import('#/features/readings/loading/GoonghapLoadingPage').then((module) => module.GoonghapLoadingPage),
)
export const goonghapResultPage = page<{ goonghap: GoonghapModel }>('GoonghapResultPage', onlyTitle, () =>
  import('#/features/readings/result/GoonghapResultPage').then((module) => module.GoonghapResultPage),
)
/**
 * An overlay, not a stack entry: it is opened with `show()` and closed with `closeOverlay`.
 * Showing artist 3 and year 2025 again while that overlay is on top returns the pending promise
 * instead of opening a second one.
 */
export const fortunePage = fullScreenPage<{ artistId: number; year: number }>('FortunePage', () =>
  import('#/features/readings/fortune/FortunePage').then((module) => module.FortunePage),
)
export const picHomePage = page('PicHomePage', {}, () =>
  import('#/features/pic/PicHomePage').then((module) => module.PicHomePage),
)
export const galleryPage = page('GalleryPage', {}, () =>
  import('#/features/pic/galleries/GalleryPage').then((module) => module.GalleryPage),
)
export const galleryDetailPage = page<{ galleryId: number }>('GalleryDetailPage', { showBottomNavigation: false }, () =>
  import('#/features/pic/galleries/GalleryDetailPage').then((module) => module.GalleryDetailPage),
)
export const communityHomePage = page(
  'CommunityHomePage',
  {
    topRightMenu: 'community',
    // Without the balance and the back button it would be empty.
    showTopMenu: ({ isSignedIn, hasWayBack }) => isSignedIn || hasWayBack,
  },
  () => import('#/features/community/home/CommunityHomePage').then((module) => module.CommunityHomePage),
)
export const boardListPage = page('BoardListPage', { showTopMenu: () => false }, () =>
  import('#/features/community/boards/list/BoardListPage').then((module) => module.BoardListPage),
)
export const boardHomePage = page<{ artistId: number }>(
  'BoardHomePage',
  { showBottomNavigation: false, topRightMenu: 'board' },
  () => import('#/features/community/boards/home/BoardHomePage').then((module) => module.BoardHomePage),
)
/**
 * `known` is compared by reference along with `postId`. A request for the same post with another
 * `known` object is therefore not the same page for `isSamePage`.
 */
export const postViewPage = page<{ postId: string; known: PostModel }>(
  'PostViewPage',
  { showBottomNavigation: false, topRightMenu: 'postView' },
  () => import('#/features/community/post/PostViewPage').then((module) => module.PostViewPage),
)
/**
 * Hides only the right menu. Unlike the pages built on `onlyTitle`, it keeps the bottom
 * navigation.
 */
export const postSearchPage = page('PostSearchPage', { topRightMenu: 'none', pageTitle: (t) => t.search }, () =>
  import('#/features/community/search/PostSearchPage').then((module) => module.PostSearchPage),
)
export const postWritePage = page('PostWritePage', { ...onlyTitle, pageTitle: (t) => t.createPost }, () =>
  import('#/features/community/write/PostWritePage').then((module) => module.PostWritePage),
)
export const communityMyPage = page('CommunityMyPage', {}, () =>
  import('#/features/community/mine/CommunityMyPage').then((module) => module.CommunityMyPage),
)
/**
 * The kind differs from the name of the constant. Code that compares kinds has to use this exact
 * string, which `myPostsPage.kind` provides. The three lists come from one module, so once one of
 * them has loaded, the imports of the others need no further download.
 */
export const myPostsPage = page('CommunityMyWriten', { ...onlyTitle, pageTitle: (t) => t.myPosts }, () =>
  import('#/features/community/mine/MyLists').then((module) => module.CommunityMyWriten),
)
export const myScrapsPage = page('CommunityMyScraps', { ...onlyTitle, pageTitle: (t) => t.myScraps }, () =>
  import('#/features/community/mine/MyLists').then((module) => module.CommunityMyScraps),
)
export const myCommentsPage = page('CommunityMyComment', { ...onlyTitle, pageTitle: (t) => t.myComments }, () =>
  import('#/features/community/mine/MyLists').then((module) => module.CommunityMyComment),
)
export const novelPage = page('NovelPage', { showMyPoint: false, pageTitle: (t) => t.navHome }, () =>
  import('#/app/frame/NovelPage').then((module) => module.NovelPage),
)

// The drawer
export const myPage = page('MyPage', { pageTitle: (t) => t.pageTitleMypage }, () =>
  import('#/features/my-page/MyPage').then((module) => module.MyPage),
)
/**
 * The drawer's stack starts with `myPage()`, so its component is preloaded with the frame;
 * otherwise the frame could appear before its first page has loaded. The shape 'drawer' counts as
 * filling the screen, so `revealTopPage` closes it, along with any other visible overlay.
 */
export const myPageDrawer = drawer('MyPageScreen', () =>
  withPage(
    myPage,
    import('#/app/frame/MyPageScreen').then((module) => module.MyPageScreen),
  ),
)
/**
 * From here down to `adminMenuPage` the pages set nothing but a title, so a change to
 * `defaultChrome` changes the bars of all of them.
 */
export const myProfilePage = page('MyProfilePage', { pageTitle: (t) => t.pageTitleMyprofile }, () =>
  import('#/features/my-page/profile/MyProfilePage').then((module) => module.MyProfilePage),
)
export const myArtistPage = page('MyArtistPage', { pageTitle: (t) => t.myArtists }, () =>
  import('#/features/artists/MyArtistPage').then((module) => module.MyArtistPage),
)
export const noticeListPage = page('NoticeListPage', { pageTitle: (t) => t.notice }, () =>
  import('#/features/my-page/notices/NoticeListPage').then((module) => module.NoticeListPage),
)
/**
 * The inbox exists in two forms from one module: this stack entry and the overlay
 * `notificationsScreen`. Their kinds differ, and `closeOverlays` affects only the overlay.
 */
export const notificationsPage = page('NotificationsPage', { pageTitle: (t) => t.notificationBox }, () =>
  import('#/features/notifications/inbox/NotificationsPage').then((module) => module.NotificationsPage),
)
export const qnaThreadListPage = page('QnaThreadListPage', { pageTitle: (t) => t.myInquiries }, () =>
  import('#/features/support/threads/QnaThreadListPage').then((module) => module.QnaThreadListPage),
)
export const faqPage = page('FAQPage', { pageTitle: (t) => t.faq }, () =>
  import('#/features/my-page/faq/FAQPage').then((module) => module.FAQPage),
)
/**
 * `termsScreen` is the overlay counterpart. Use this one to push on a stack and the other with
 * `show()`.
 */
export const termsPage = page('TermsPage', { pageTitle: (t) => t.termsOfUse }, () =>
  import('#/features/my-page/policy/PolicyPage').then((module) => module.TermsPage),
)
export const privacyPage = page('PrivacyPage', { pageTitle: (t) => t.privacyPolicy }, () =>
  import('#/features/my-page/policy/PolicyPage').then((module) => module.PrivacyPage),
)
export const voteHistoryPage = page('VoteHistoryPage', { pageTitle: (t) => t.myVoteHistory }, () =>
  import('#/features/vote/history/VoteHistoryPage').then((module) => module.VoteHistoryPage),
)
export const currencyHistoryPage = page('CurrencyHistoryPage', { pageTitle: (t) => t.candyHistory }, () =>
  import('#/features/wallet/history/CurrencyHistoryPage').then((module) => module.CurrencyHistoryPage),
)
/**
 * The title ignores `t`, so it reads the same in every language.
 */
export const chargeHistoryPage = page('ChargeHistoryPage', { pageTitle: () => '충전 내역' }, () =>
  import('#/features/wallet/history/ChargeHistoryPage').then((module) => module.ChargeHistoryPage),
)
export const settingPage = page('SettingPage', { pageTitle: (t) => t.settings }, () =>
  import('#/features/my-page/settings/SettingPage').then((module) => module.SettingPage),
)
export const adminMenuPage = page('AdminMenuPage', { pageTitle: () => '관리자' }, () =>
  import('#/features/my-page/admin/AdminMenuPage').then((module) => module.AdminMenuPage),
)
/**
 * The kind is 'NoticeDetailPage', not the name of the constant. Opening notice 4 and then notice 5
 * gives two different pages, because `noticeId` is compared too.
 */
export const noticePage = page<{ noticeId: number }>(
  'NoticeDetailPage',
  { showPortal: false, pageTitle: (t) => t.notice },
  () => import('#/features/my-page/notices/NoticeDetailPage').then((module) => module.NoticeDetailPage),
)

// Sign-in
export const loginPage = page('LoginPage', {}, () =>
  import('#/features/account/sign-in/LoginPage').then((module) => module.LoginPage),
)
export const agreementTermsPage = page('AgreementTermsPage', {}, () =>
  import('#/features/account/agreement/AgreementTermsPage').then((module) => module.AgreementTermsPage),
)
export const agreementPrivacyPage = page('AgreementPrivacyPage', {}, () =>
  import('#/features/account/agreement/AgreementPrivacyPage').then((module) => module.AgreementPrivacyPage),
)

// Full-screen pages
export const signUpScreen = fullScreenPage('SignUpScreen', () =>
  withPage(
    loginPage,
    import('#/features/account/sign-in/SignUpScreen').then((module) => module.SignUpScreen),
  ),
)
/**
 * Both keys must be passed, with null for the one that has no value, for example `{ code: null,
 * error: 'denied' }`.
 */
export const oauthCallbackPage = fullScreenPage<{ code: string | null; error: string | null }>(
  'OAuthCallbackPage',
  () => import('#/features/account/sign-in/OAuthCallbackPage').then((module) => module.OAuthCallbackPage),
)
/**
 * Without arguments, any two requests for this overlay are equal. A second `show()` while it is on
 * top gets the promise of the first.
 */
export const picCameraScreen = fullScreenPage('PicCameraScreen', () =>
  import('#/features/pic/camera/PicCameraScreen').then((module) => module.PicCameraScreen),
)
export const termsScreen = fullScreenPage('TermsScreen', () =>
  import('#/features/my-page/policy/PolicyScreen').then((module) => module.TermsScreen),
)
export const privacyScreen = fullScreenPage('PrivacyScreen', () =>
  import('#/features/my-page/policy/PolicyScreen').then((module) => module.PrivacyScreen),
)
export const purchaseScreen = fullScreenPage('PurchaseScreen', () =>
  import('#/features/store/PurchaseScreen').then((module) => module.PurchaseScreen),
)
export const notificationsScreen = fullScreenPage('NotificationsScreen', () =>
  import('#/features/notifications/inbox/NotificationsPage').then((module) => module.NotificationsScreen),
)
/**
 * Needs only the id, whereas `postViewPage` also requires a `PostModel` from its caller.
 */
export const postDetailScreen = fullScreenPage<{ postId: string }>('PostDetailScreen', () =>
  import('#/app/frame/PostDetailScreen').then((module) => module.PostDetailScreen),
)
/**
 * Leaving out `title` matters when overlays are compared: `{ threadId: 4 }` has one entry and `{
 * threadId: 4, title: 'Refund' }` has two, so `show()` opens the second above the first.
 * `isSamePage` is looser and lets the current page have extra arguments.
 */
export const qnaThreadPage = fullScreenPage<{ threadId: number; title?: string }>('QnaThreadPage', () =>
  import('#/features/support/thread/QnaThreadPage').then((module) => module.QnaThreadPage),
)
/**
 * Like the other overlays here it keeps the default `Result` of `void`, so the type promises
 * callers of `show()` no value, only that the overlay has closed.
 */
export const qnaThreadCreatePage = fullScreenPage('QnaThreadCreatePage', () =>
  import('#/features/support/create/QnaThreadCreatePage').then((module) => module.QnaThreadCreatePage),
)
