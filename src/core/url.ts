/** The address that a text is, if it is one. `URL.canParse` is younger than the oldest web views. */
export function parseUrl(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/**
 * The host of the website that belongs to a host of links: "www" in the place of its subdomain. Where it has none, what
 * would be left is not the product's own: "com" or "co.kr".
 */
export function websiteHost(host: string): string {
  const parent = host.replace(/^[^.]+\./, '')
  const isShared = !parent.includes('.') || /^\w{2,3}\.\w\w$/.test(parent)
  return `www.${isShared ? host : parent}`
}
