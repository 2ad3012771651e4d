import { fullScreenPage } from './overlays'
import { page } from './page'

// Every page of the application; each component is fetched when it is first shown.

/** Stands for a page whose room is not furnished yet. */
const empty = () => import('#/app/frame/EmptyPage').then((module) => module.EmptyPage)

// Vote
export const homePage = page('HomePage', () => import('#/features/vote/home/HomePage').then((module) => module.HomePage))
export const voteListPage = page('VoteListPage', empty)
export const voteMediaListPage = page('VoteMediaListPage', empty)
export const voteDetailPage = page<{ voteId: number; portal?: 'vote' | 'pic' }>('VoteDetailPage', () =>
  import('#/features/vote/detail/VoteDetailPage').then((module) => module.VoteDetailPage),
)
export const voteDetailAchievePage = page<{ voteId: number }>('VoteDetailAchievePage', empty)

// Store, goong-hap, pictures, community
export const storePage = page('StorePage', empty)
export const goonghapListPage = page('GoonghapListPage', empty)
export const picHomePage = page('PicHomePage', empty)
export const galleryPage = page('GalleryPage', empty)
export const communityHomePage = page('CommunityHomePage', empty)
export const boardListPage = page('BoardListPage', empty)
export const boardHomePage = page<{ artistId: number }>('BoardHomePage', empty)
export const communityMyPage = page('CommunityMyPage', empty)
export const novelPage = page('NovelPage', empty)

// The drawer
export const myPage = page('MyPage', () => import('#/features/my-page/MyPage').then((module) => module.MyPage))
export const noticePage = page<{ noticeId: number }>('NoticePage', empty)

// Signing in
export const loginPage = page('LoginPage', () =>
  import('#/features/account/login/LoginPage').then((module) => module.LoginPage),
)
export const agreementTermsPage = page('AgreementTermsPage', () =>
  import('#/features/account/agreement/AgreementTermsPage').then((module) => module.AgreementTermsPage),
)
export const agreementPrivacyPage = page('AgreementPrivacyPage', () =>
  import('#/features/account/agreement/AgreementPrivacyPage').then((module) => module.AgreementPrivacyPage),
)

// Over the whole screen
export const signUpScreen = fullScreenPage('SignUpScreen', () =>
  import('#/features/account/login/SignUpScreen').then((module) => module.SignUpScreen),
)
export const oAuthCallbackPage = fullScreenPage<{ address: string }>('OAuthCallbackPage', () =>
  import('#/features/account/login/OAuthCallbackPage').then((module) => module.OAuthCallbackPage),
)
export const picCameraScreen = fullScreenPage('PicCameraScreen', empty)
export const termsScreen = fullScreenPage('TermsScreen', empty)
export const privacyScreen = fullScreenPage('PrivacyScreen', empty)
export const purchaseScreen = fullScreenPage('PurchaseScreen', empty)
export const postViewPage = fullScreenPage<{ postId: string }>('PostViewPage', empty)
export const qnaThreadPage = fullScreenPage<{ threadId: number }>('QnaThreadPage', empty)
