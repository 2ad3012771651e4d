import { queryOptions } from '@tanstack/react-query'

import { invokeFunction, isNetworkError } from '#/backend'
import { isJsonObject, asJsonObject, nonEmptyString, type JsonObject, type JsonValue } from '#/core/json'
import { parseUrl } from '#/core/url'

interface LinkPreview {
  readonly title: string
  readonly description: string
  readonly imageUrl: string | null
}

const timeLimit = 10_000

/** The address of a link in a post: in an object as `url`, in such an object written as JSON, or alone. */
export function linkUrl(data: JsonValue): string {
  const link = asJsonObject(data)
  if (link) return nonEmptyString(link.url) ?? ''
  return typeof data === 'string' ? data : ''
}

/** People leave out the scheme. */
export function normalizeUrl(address: string): string {
  const url = address.trim()
  return url.includes('://') ? url : `https://${url}`
}

/** A stranger's post leads to nothing else on a phone. */
export const isWebPage = (url: string): boolean => /^https?:$/.test(parseUrl(url)?.protocol ?? '')

/** A page that does not name its letters arrives with each byte of them as a letter of its own. */
function withWholeLetters(text: string): string {
  if (/[\u0100-\uffff]/.test(text)) return text
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(text, (letter) => letter.charCodeAt(0)))
  } catch {
    return text
  }
}

function readPreview(answer: JsonObject, url: string): LinkPreview {
  const textOf = (...keys: readonly string[]) => keys.map((key) => nonEmptyString(answer[key])).find(Boolean)
  return {
    title: withWholeLetters(textOf('title') ?? new URL(url).host),
    description: withWholeLetters(textOf('description') ?? 'Click to visit the website'),
    imageUrl: textOf('image', 'imageUrl') ?? null,
  }
}

async function fetchLinkPreview(url: string): Promise<LinkPreview> {
  if (!isWebPage(url)) throw new Error('Invalid URL format')
  try {
    const answer = await invokeFunction('link-preview', { body: { url }, timeout: timeLimit, isAnonymous: true })
    return readPreview(isJsonObject(answer) ? answer : {}, url)
  } catch (error) {
    if (isNetworkError(error)) throw error
    return readPreview({}, url)
  }
}

/** What a page says of itself; its name alone when it says nothing. */
export const linkPreviewProvider = (address: string) =>
  queryOptions({
    queryKey: ['linkPreviewProvider', address],
    queryFn: () => fetchLinkPreview(normalizeUrl(address)),
  })
