import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'

import { navigationInfoProvider, push, pushKeepScreen, setPortal, visitPortal } from './navigation-info'
import { closeOverlays, show } from './overlays'
import { isSamePage, type PageEntry } from './page'
import {
  boardHomePage,
  boardListPage,
  noticePage,
  oauthCallbackPage,
  picCameraScreen,
  postDetailScreen,
  privacyScreen,
  purchaseScreen,
  qnaThreadPage,
  termsScreen,
  voteDetailAchievePage,
  voteDetailPage,
  voteListPage,
} from './page-table'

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

/**
 * Opens a page in the portal shown, in front of whatever lies over it; goong-hap has no room for pages of others and
 * gives way to the vote portal.
 */
function pushInCurrentPortal(page: PageEntry, { keepScreen = false } = {}): void {
  closeOverlays()
  const { portalType, voteNavigationStack } = navigationInfoProvider.getState()
  // In the community no page lies on itself; another vote than the one on top is opened, as the person has asked.
  if (portalType === 'community' && isSamePage(voteNavigationStack.at(-1), page)) return
  if (portalType === 'goongHap') setPortal('vote')
  if (keepScreen && (portalType === 'vote' || portalType === 'goongHap')) pushKeepScreen(page)
  else push(page)
}

function openNotice({ segments }: Link): void {
  const noticeId = wholeNumber(segments[1])
  if (noticeId !== undefined) pushInCurrentPortal(noticePage({ noticeId }), { keepScreen: true })
}

function openVote({ text, segments: [, place, id], query }: Link): void {
  if (place === 'list') pushInCurrentPortal(voteListPage())
  if (place !== 'detail') return
  const voteId = wholeNumber(id) ?? 0
  if (id === undefined) logger.warning(`Invalid vote detail URL: ${text} (missing voteId)`)
  else if (voteId <= 0) logger.warning(`Invalid vote detail URL: ${text} (bad voteId)`)
  else pushInCurrentPortal((query.get('type') === 'achieve' ? voteDetailAchievePage : voteDetailPage)({ voteId }))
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

/** A link that leads nowhere else still shows the person their present profile. */
function openNothing({ segments }: Link): void {
  if (segments.includes('terms')) void show(termsScreen())
  else if (segments.includes('privacy')) void show(privacyScreen())
  else void queryClient.refetchQueries({ queryKey: ['userInfoProvider'] })
}

function open(link: Link): void {
  const [area, item] = link.segments
  if (area === 'pic-camera') return void show(picCameraScreen())
  if (area === 'purchase') return void show(purchaseScreen())
  if (link.segments.length === 1) throw new SyntaxError('The link names an area and nothing in it')
  const threadId = wholeNumber(item)
  if (area === 'auth' && item === 'callback')
    void show(oauthCallbackPage({ code: link.query.get('code'), error: link.query.get('error') }))
  else if (area === 'notice') openNotice(link)
  else if (area === 'vote') openVote(link)
  else if (area === 'community') openCommunity(link)
  else if (area === 'post' && item) void show(postDetailScreen({ postId: item }))
  else if (area === 'qna' && threadId !== undefined) void show(qnaThreadPage({ threadId }))
  else openNothing(link)
}

const repeatTime = 2_000

let last = { text: '', time: Number.NEGATIVE_INFINITY }

/** Follows a link from outside or from a banner. It never fails; the same link twice in a row counts once. */
export function handleDeepLink(text: string): void {
  const time = performance.now()
  if (text === last.text && time - last.time < repeatTime) {
    logger.info(`[DeepLink] Ignoring duplicate deep link: ${text}`)
    return
  }
  last = { text, time }
  try {
    open(parseLink(text))
  } catch (error) {
    logger.error(`The link ${text} leads nowhere`, error)
  }
}
