/** Returns undefined if the text is no URL. The oldest supported web views have no `URL.canParse`. */
export function parseUrl(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/**
 * Returns the website's host for a host of deep links: "www" replaces the subdomain. A host without a subdomain keeps its
 * name after "www", or "co.kr" would be taken for the product's domain.
 */
export function websiteHost(host: string): string {
  const parent = host.replace(/^[^.]+\./, '')
  const isShared = !parent.includes('.') || /^\w{2,3}\.\w\w$/.test(parent)
  return `www.${isShared ? host : parent}`
}
