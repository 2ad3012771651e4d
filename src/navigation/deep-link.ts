import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'

import { navigationInfoProvider, push, visitPortal } from './navigation-info'
import { closeOverlays, show, revealTopPage } from './overlays'
import { isSamePage, type PageEntry } from './page'
import {
  boardHomePage,
  boardListPage,
  noticePage,
  oauthCallbackPage,
  picCameraScreen,
  postDetailScreen,
  postViewPage,
  privacyScreen,
  purchaseScreen,
  qnaThreadPage,
  termsScreen,
  voteDetailAchievePage,
  voteDetailPage,
  voteListPage,
} from './page-table'
import { topScreen } from './top-screen'

interface Link {
  readonly text: string
  readonly segments: readonly string[]
  readonly query: URLSearchParams
}

/**
 * Accepts URLs, also with our own scheme ("quorvi://vote/list"), and bare paths. In URLs of the web app the path follows
 * "#". Not `new URL`, which would drop an empty last segment.
 */
function parseLink(text: string): Link {
  const [, inside] = /#(.*\/.*)/.exec(text) ?? []
  const [, path = '', query = ''] =
    /^(?:https?:\/\/[^/?#]*|[a-z][\w+.-]*:\/*)?\/?([^?#]*)(?:\?([^#]*))?/i.exec(inside ?? text) ?? []
  return { text, segments: path ? path.split('/').map(decodeURIComponent) : [], query: new URLSearchParams(query) }
}

const wholeNumber = (text: string | undefined): number | undefined =>
  text !== undefined && /^[+-]?\d+$/.test(text) ? Number(text) : undefined

/** Returns the page for a vote or notice, and an equivalent page: the link may not know whether it is an achievement vote. */
function pagesOf({ text, segments: [area, place, id], query }: Link): readonly PageEntry[] {
  if (area === 'notice') {
    const noticeId = wholeNumber(place)
    return noticeId === undefined ? [] : [noticePage({ noticeId })]
  }
  if (place === 'list') return [voteListPage()]
  if (place !== 'detail') return []
  const voteId = wholeNumber(id) ?? 0
  if (voteId <= 0) {
    logger.warning(`Invalid vote detail URL: ${text} (${id === undefined ? 'missing' : 'bad'} voteId)`)
    return []
  }
  const vote = { voteId, portal: 'vote' } as const
  const pages = [voteDetailPage(vote), voteDetailAchievePage(vote)]
  return query.get('type') === 'achieve' ? pages.reverse() : pages
}

/**
 * Opens the first of several equivalent pages in the current portal, and closes the overlays above it. The goong-hap portal
 * shows no other pages, so it switches to the vote portal. If one of the pages is on top already, it is only revealed,
 * except for a detour, which needs its own page to come back from.
 */
function pushInCurrentPortal(pages: readonly PageEntry[], isDetour: boolean): void {
  const [page] = pages
  if (!page) return
  const { portalType, voteNavigationStack } = navigationInfoProvider.getState()
  if (!isDetour && pages.some((one) => isSamePage(voteNavigationStack.at(-1), one))) return revealTopPage()
  closeOverlays()
  if (portalType === 'goongHap') visitPortal('vote')
  push(page)
}

function openCommunity({ segments: [, place, id] }: Link): void {
  closeOverlays()
  // This shows the community's home.
  visitPortal('community')
  if (place === 'board_list') push(boardListPage())
  if (place !== 'board_detail') return
  const artistId = wholeNumber(id)
  if (artistId === undefined) throw new SyntaxError(`"${id}" is not an artist id`)
  push(boardHomePage({ artistId }))
}

/** If the post is open already, refetches it instead: most links to a post are about a new comment. */
function openPost(postId: string, isDetour: boolean): void {
  const screen = isDetour ? undefined : topScreen()
  const pages = [postDetailScreen({ postId }), { kind: postViewPage.kind, args: { postId } }] as const
  if (!pages.some((page) => isSamePage(screen, page))) return void show(pages[0])
  void queryClient.refetchQueries({ type: 'active', predicate: ({ queryKey }) => queryKey.includes(postId) })
}

function openInquiry(threadId: number): void {
  const page = qnaThreadPage({ threadId })
  if (!isSamePage(topScreen(), page)) void show(page)
}

function open(link: Link, isDetour: boolean): void {
  const { segments, query } = link
  const [area, item] = segments
  if (area === 'pic-camera') return void show(picCameraScreen())
  if (area === 'purchase') return void show(purchaseScreen())
  if (segments.includes('terms')) return void show(termsScreen())
  if (segments.includes('privacy')) return void show(privacyScreen())
  if (segments.length === 1) throw new SyntaxError('The link names an area and nothing in it')
  const threadId = wholeNumber(item)
  if (area === 'auth' && item === 'callback')
    void show(oauthCallbackPage({ code: query.get('code'), error: query.get('error') }))
  else if (area === 'notice' || area === 'vote') pushInCurrentPortal(pagesOf(link), isDetour)
  else if (area === 'community') openCommunity(link)
  else if (area === 'post' && item) openPost(item, isDetour)
  else if (area === 'qna' && threadId !== undefined) openInquiry(threadId)
  // Unknown links refresh the profile.
  else void queryClient.refetchQueries({ queryKey: ['userInfoProvider'] })
}

/** In milliseconds. */
const DUPLICATE_TIME = 2_000

let last = { text: '', time: Number.NEGATIVE_INFINITY }

/** Opens the page for a link. Never throws. Ignores the same link if it comes again at once. */
export function handleDeepLink(text: string, { isDetour = false } = {}): void {
  const time = performance.now()
  if (text === last.text && time - last.time < DUPLICATE_TIME) {
    logger.info(`[DeepLink] Ignoring duplicate deep link: ${text}`)
    return
  }
  last = { text, time }
  try {
    open(parseLink(text), isDetour)
  } catch (error) {
    logger.error(`Invalid deep link: ${text}`, error)
  }
}
