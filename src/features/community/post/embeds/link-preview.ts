import { queryOptions } from '@tanstack/react-query'

import { invokeFunction, isNetworkError } from '#/backend'
import { isJsonObject, asJsonObject, nonEmptyString, type JsonObject, type JsonValue } from '#/core/json'
import { parseUrl } from '#/core/url'

interface LinkPreview {
  readonly title: string
  readonly description: string
  readonly imageUrl: string | null
}

/** In milliseconds. */
const TIMEOUT = 10_000

/** Returns the URL of a link in a post. Its data is an object with a `url`, such an object as JSON text, or the URL. */
export function linkUrl(data: JsonValue): string {
  const link = asJsonObject(data)
  if (link) return nonEmptyString(link.url) ?? ''
  return typeof data === 'string' ? data : ''
}

/** Adds the scheme, which users often leave out. */
export function normalizeUrl(link: string): string {
  const url = link.trim()
  return url.includes('://') ? url : `https://${url}`
}

/** Links are written by other users and must not open anything else, such as a `javascript:` URL or another app. */
export const isWebPage = (url: string): boolean => /^https?:$/.test(parseUrl(url)?.protocol ?? '')

/** If a page does not declare its charset, each byte of its UTF-8 text arrives as a separate character. */
function repairEncoding(text: string): string {
  if (/[\u0100-\uffff]/.test(text)) return text
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(
      Uint8Array.from(text, (character) => character.charCodeAt(0)),
    )
  } catch {
    return text
  }
}

function parsePreview(response: JsonObject, url: string): LinkPreview {
  const textOf = (...keys: readonly string[]) => keys.map((key) => nonEmptyString(response[key])).find(Boolean)
  return {
    title: repairEncoding(textOf('title') ?? new URL(url).host),
    description: repairEncoding(textOf('description') ?? 'Click to visit the website'),
    imageUrl: textOf('image', 'imageUrl') ?? null,
  }
}

async function fetchLinkPreview(url: string): Promise<LinkPreview> {
  if (!isWebPage(url)) throw new Error('Invalid URL format')
  try {
    const response = await invokeFunction('link-preview', { body: { url }, timeout: TIMEOUT, isAnonymous: true })
    return parsePreview(isJsonObject(response) ? response : {}, url)
  } catch (error) {
    if (isNetworkError(error)) throw error
    return parsePreview({}, url)
  }
}

/** The title, description and image of a page. If there is no preview, the title is its host. */
export const linkPreviewProvider = (link: string) =>
  queryOptions({
    queryKey: ['linkPreviewProvider', link],
    queryFn: () => fetchLinkPreview(normalizeUrl(link)),
  })
