import { parseUrl } from '#/core/url'
import { isNative, platform } from '#/platform/runtime'

/** These run code, or show what is on the phone, in the name of this application. */
const unsafeSchemes = ['javascript:', 'data:', 'vbscript:', 'blob:', 'file:']

/** Whether an address that came from outside may be opened at all. */
export function isSafeUrl(url: string): boolean {
  const address = parseUrl(url)
  return address !== undefined && !unsafeSchemes.includes(address.protocol)
}

function openInBrowser(url: string): boolean {
  if (!/^https?:/i.test(url)) {
    // Mail, telephone and store addresses lead to another application and leave the page where it is.
    location.href = url
    return true
  }
  const page = window.open(url, '_blank')
  if (page) page.opener = null
  return page !== null
}

/** Tells of each address outside that leads into the application, also of the one that has started it. */
export async function onAppUrlOpen(listener: (address: string) => void): Promise<void> {
  if (isNative()) await (await import('./phone')).onAppUrlOpen(listener)
}

/** In milliseconds. */
const DOUBLE_TAP = 600

let last: { readonly url: string; readonly time: number; readonly isOpen: Promise<boolean> } | undefined

const open = async (url: string) => (isNative() ? (await import('./phone')).open(url) : openInBrowser(url))

/** Opens a URL in the browser, the app store or the mail app, once for a double tap. Resolves to whether it is open. */
export async function openUrlExternally(url: string): Promise<boolean> {
  if (!isSafeUrl(url)) return false
  const time = performance.now()
  if (last?.url !== url || time - last.time > DOUBLE_TAP) last = { url, time, isOpen: open(url) }
  return last.isOpen
}

/** Opens a page that sends the person back by a link. An iPhone shows it over the application, until `closeSignInPage`. */
export async function openSignInPage(url: string): Promise<boolean> {
  if (platform() !== 'ios') return openUrlExternally(url)
  await (await import('./phone')).openOver(url)
  return true
}

export async function closeSignInPage(): Promise<void> {
  if (platform() === 'ios') await (await import('./phone')).closeOver()
}
