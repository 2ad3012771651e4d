import { parseUrl } from '#/core/url'

interface ImageVariant {
  readonly quality: number
  readonly width?: number
  readonly height?: number
}

/** The address of a picture in the wanted size. Only our own picture service resizes: other addresses stay as they are. */
export function resolveImageUrl(address: string, cdnBaseUrl: string, { quality, width, height }: ImageVariant): string {
  const text = address.trim()
  const absolute = parseAbsolute(text)
  if (absolute && originOf(absolute) !== originOf(new URL(cdnBaseUrl)))
    return text.startsWith('//') ? absolute.href : text
  const resized = absolute ?? new URL(`${cdnBaseUrl}/${text.replace(/^\//, '')}`)
  resized.search = `q=${quality}${width ? `&w=${width}` : ''}${height ? `&h=${height}` : ''}`
  return resized.href
}

const parseAbsolute = (text: string): URL | undefined =>
  /^(https?:)?\/\//i.test(text) ? parseUrl(text.startsWith('//') ? `https:${text}` : text) : undefined

/** A host may be written with a dot at its end and is still the same. */
const originOf = (url: URL) => url.origin.replace(/\.(?=:\d+$|$)/, '')
