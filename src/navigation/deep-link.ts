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
 * Takes whole addresses, also with a scheme of our own ("quorvi://vote/list"), and bare paths. In those of the web
 * application the path follows "#". An empty last segment counts, which `URL` would lose.
 */
function parseLink(text: string): Link {
  const [, inside] = /#(.*\/.*)/.exec(text) ?? []
  const [, path = '', query = ''] =
    /^(?:https?:\/\/[^/?#]*|[a-z][\w+.-]*:\/*)?\/?([^?#]*)(?:\?([^#]*))?/i.exec(inside ?? text) ?? []
  return { text, segments: path ? path.split('/').map(decodeURIComponent) : [], query: new URLSearchParams(query) }
}

const wholeNumber = (text: string | undefined): number | undefined =>
  text !== undefined && /^[+-]?\d+$/.test(text) ? Number(text) : undefined

/** The page of a vote or a notice that a link names, and behind it another one that would show the same. */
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
 * Opens the first of some pages that are as good as each other, in the portal shown and in front of whatever lies over
 * it; goong-hap has no room for pages of others and gives way to the vote portal. Whoever has one of them before them
 * stays there, for "back" would lead to it once more; after a detour it leads to what was laid aside.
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
  // Its home lies there already.
  visitPortal('community')
  if (place === 'board_list') push(boardListPage())
  if (place !== 'board_detail') return
  const artistId = wholeNumber(id)
  if (artistId === undefined) throw new SyntaxError(`"${id}" is no artist`)
  push(boardHomePage({ artistId }))
}

/** Whoever reads the post already sees what is new there: most links to it tell of a comment. */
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
  // Whoever follows a link that leads nowhere sees at least their present profile.
  else void queryClient.refetchQueries({ queryKey: ['userInfoProvider'] })
}

const repeatTime = 2_000

let last = { text: '', time: Number.NEGATIVE_INFINITY }

/** Follows a link from outside or from a banner. It never fails; the same link twice in a row counts once. */
export function handleDeepLink(text: string, { isDetour = false } = {}): void {
  const time = performance.now()
  if (text === last.text && time - last.time < repeatTime) {
    logger.info(`[DeepLink] Ignoring duplicate deep link: ${text}`)
    return
  }
  last = { text, time }
  try {
    open(parseLink(text), isDetour)
  } catch (error) {
    logger.error(`The link ${text} leads nowhere`, error)
  }
}
