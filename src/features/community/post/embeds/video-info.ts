import { queryOptions } from '@tanstack/react-query'

import { serverNow } from '#/backend/server-clock'
import { DAY, parseDateTime, type DateTime } from '#/core/date-time'
import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { logger } from '#/core/logger'
import { parseUrl } from '#/core/url'
import { formatCount, formatDecimal, formatTimeAgo, texts } from '#/l10n'
import { Environment } from '#/platform/environment'

export interface VideoInfo {
  readonly videoId: string
  readonly title: string
  readonly channelTitle: string
  readonly viewCount: number
  readonly publishedAt: DateTime
}

/** Returns the URL of a video in a post. Its data is the URL, or an object with the URL as `source`. */
export function videoUrl(data: JsonValue): string {
  const source = isJsonObject(data) ? data.source : data
  return typeof source === 'string' ? source : ''
}

/** Returns the id of the video for any kind of URL that users copy, or null. */
export function extractVideoId(link: string): string | null {
  const url = parseUrl(link)
  if (!url) return null
  const { host, pathname, searchParams } = url
  const segments = pathname.split('/').filter(Boolean)
  if (host === 'youtu.be') return segments[0] ?? null
  if (!host.includes('youtube.com')) return null
  if (segments.includes('watch')) return searchParams.get('v') || null
  // A channel's live page ends with "live" and has no video id.
  const isVideo = segments.includes('embed') || segments.includes('shorts') || segments.at(-2) === 'live'
  return isVideo ? (segments.at(-1) ?? null) : null
}

/** In this order, because some titles are escaped twice: "&amp;lt;" becomes "&lt;" and then "<". */
const HTML_ENTITIES = [
  [/&quot;/g, '"'],
  [/&amp;/g, '&'],
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&(apos|#39|#x27);/g, "'"],
  [/&(#x2f|#47);/gi, '/'],
  [/&nbsp;/g, ' '],
] as const
const unescapeHtml = (value: unknown) =>
  HTML_ENTITIES.reduce(
    (text, [entity, character]) => text.replace(entity, character),
    typeof value === 'string' ? value : '',
  )

function parseVideo(videoId: string, { snippet, statistics }: JsonObject): VideoInfo {
  const [details, counts] = [snippet, statistics].map((value) => (isJsonObject(value) ? value : {})) as [
    JsonObject,
    JsonObject,
  ]
  return {
    videoId,
    title: unescapeHtml(details.title),
    channelTitle: unescapeHtml(details.channelTitle),
    viewCount: Math.trunc(Number(counts.viewCount)) || 0,
    publishedAt: typeof details.publishedAt === 'string' ? parseDateTime(details.publishedAt) : serverNow(),
  }
}

async function requestVideo(videoId: string, key: string): Promise<VideoInfo> {
  const parameters = new URLSearchParams({ part: 'snippet,statistics', id: videoId, key })
  const response = await fetch(`${Environment.videoService}/youtube/v3/videos?${String(parameters)}`)
  if (!response.ok) throw new Error(`Failed to fetch video data: ${response.status}`)
  const { items } = (await response.json()) as { items?: readonly JsonObject[] }
  if (!items?.[0]) throw new Error('Video not found')
  return parseVideo(videoId, items[0])
}

async function fetchVideoInfo(url: string): Promise<VideoInfo> {
  const videoId = extractVideoId(url)
  if (!videoId) throw new Error('Invalid YouTube URL')
  const key = Environment.text('api_keys.youtube').trim()
  const unknown = { title: 'YouTube Video', channelTitle: 'Unknown Channel', viewCount: 0, publishedAt: serverNow() }
  if (!key) return { videoId, ...unknown }
  return requestVideo(videoId, key).catch((error: unknown) => {
    logger.error('Fetching the details of a video failed', error)
    return { videoId, ...unknown }
  })
}

/** Fails only if the URL has no video id. If the request fails, the data are fallback texts. */
export const videoInfoProvider = (url: string) =>
  queryOptions({ queryKey: ['videoInfoProvider', url], queryFn: () => fetchVideoInfo(url) })

/** Returns "3.5B" for 3456789012 and "1.3M" for 1260000. Smaller numbers are not abbreviated. */
export function formatViews(views: number): string {
  if (views >= 1_000_000_000) return `${formatDecimal(views / 1_000_000_000, 1)}B`
  return views >= 1_000_000 ? `${formatDecimal(views / 1_000_000, 1)}M` : formatCount(views)
}

/** Like `formatTimeAgo`, but also with months and years. */
export function formatVideoAge(publishedAt: DateTime): string {
  const days = Math.floor((serverNow().micros - publishedAt.micros) / DAY)
  if (days > 365) return texts().yearsAgo(Math.floor(days / 365))
  return days > 30 ? texts().monthsAgo(Math.floor(days / 30)) : formatTimeAgo(publishedAt)
}
