import { parseUrl } from '#/core/url'

interface ImageVariant {
  readonly quality: number
  readonly width?: number
  readonly height?: number
}

/** Returns the URL of an image in the requested size. Only our CDN resizes images: other URLs get no parameters. */
export function resolveImageUrl(url: string, cdnBaseUrl: string, { quality, width, height }: ImageVariant): string {
  const text = url.trim()
  const absolute = parseAbsolute(text)
  if (absolute && originOf(absolute) !== originOf(new URL(cdnBaseUrl)))
    return text.startsWith('//') ? absolute.href : text
  const resized = absolute ?? new URL(`${cdnBaseUrl}/${text.replace(/^\//, '')}`)
  resized.search = `q=${quality}${width ? `&w=${width}` : ''}${height ? `&h=${height}` : ''}`
  return resized.href
}

const parseAbsolute = (text: string): URL | undefined =>
  /^(https?:)?\/\//i.test(text) ? parseUrl(text.startsWith('//') ? `https:${text}` : text) : undefined

/** Ignores a dot at the end of the host, which makes no difference. */
const originOf = (url: URL) => url.origin.replace(/\.(?=:\d+$|$)/, '')
