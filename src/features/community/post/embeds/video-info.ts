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

/** The address of a video in a post: a text, or an object with a `source`. */
export function videoUrl(data: JsonValue): string {
  const source = isJsonObject(data) ? data.source : data
  return typeof source === 'string' ? source : ''
}

/** The video that an address leads to, in any of the forms that people copy. */
export function extractVideoId(address: string): string | null {
  const url = parseUrl(address)
  if (!url) return null
  const { host, pathname, searchParams } = url
  const segments = pathname.split('/').filter(Boolean)
  if (host === 'youtu.be') return segments[0] ?? null
  if (!host.includes('youtube.com')) return null
  if (segments.includes('watch')) return searchParams.get('v') || null
  return segments.includes('embed') || segments.includes('shorts') ? (segments.at(-1) ?? null) : null
}

/** In this order, because some titles are written down twice over. */
const signs = [
  [/&quot;/g, '"'],
  [/&amp;/g, '&'],
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&(apos|#39|#x27);/g, "'"],
  [/&(#x2f|#47);/gi, '/'],
  [/&nbsp;/g, ' '],
] as const
const withSigns = (value: unknown) =>
  signs.reduce((text, [written, sign]) => text.replace(written, sign), typeof value === 'string' ? value : '')

function readVideo(videoId: string, { snippet, statistics }: JsonObject): VideoInfo {
  const [told, counted] = [snippet, statistics].map((part) => (isJsonObject(part) ? part : {})) as [
    JsonObject,
    JsonObject,
  ]
  return {
    videoId,
    title: withSigns(told.title),
    channelTitle: withSigns(told.channelTitle),
    viewCount: Math.trunc(Number(counted.viewCount)) || 0,
    publishedAt: typeof told.publishedAt === 'string' ? parseDateTime(told.publishedAt) : serverNow(),
  }
}

async function askVideoService(videoId: string, key: string): Promise<VideoInfo> {
  const question = new URLSearchParams({ part: 'snippet,statistics', id: videoId, key })
  const answer = await fetch(`${Environment.videoService}/youtube/v3/videos?${String(question)}`)
  if (!answer.ok) throw new Error(`Failed to fetch video data: ${answer.status}`)
  const { items } = (await answer.json()) as { items?: readonly JsonObject[] }
  if (!items?.[0]) throw new Error('Video not found')
  return readVideo(videoId, items[0])
}

async function fetchVideoInfo(address: string): Promise<VideoInfo> {
  const videoId = extractVideoId(address)
  if (!videoId) throw new Error('Invalid YouTube URL')
  const key = Environment.text('api_keys.youtube').trim()
  const unknown = { title: 'YouTube Video', channelTitle: 'Unknown Channel', viewCount: 0, publishedAt: serverNow() }
  if (!key) return { videoId, ...unknown }
  return askVideoService(videoId, key).catch((error: unknown) => {
    logger.error('Nothing is known of a video', error)
    return { videoId, ...unknown }
  })
}

/** What the video service tells of a video. */
export const videoInfoProvider = (address: string) =>
  queryOptions({ queryKey: ['videoInfoProvider', address], queryFn: () => fetchVideoInfo(address) })

/** 3456789012 as "3.5B", 1260000 as "1.3M", anything less in full. */
export function formatViews(views: number): string {
  if (views >= 1_000_000_000) return `${formatDecimal(views / 1_000_000_000, 1)}B`
  return views >= 1_000_000 ? `${formatDecimal(views / 1_000_000, 1)}M` : formatCount(views)
}

/** How old a video is: some are years old. */
export function formatVideoAge(publishedAt: DateTime): string {
  const days = Math.floor((serverNow().micros - publishedAt.micros) / DAY)
  if (days > 365) return texts().yearsAgo(Math.floor(days / 365))
  return days > 30 ? texts().monthsAgo(Math.floor(days / 30)) : formatTimeAgo(publishedAt)
}
