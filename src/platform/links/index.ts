import { DOUBLE_TAP } from '#/core/double-tap'
import { parseUrl } from '#/core/url'
import { isNative, platform } from '#/platform/runtime'

/** These could run code or show local files with the app's permissions. */
const unsafeSchemes = ['javascript:', 'data:', 'vbscript:', 'blob:', 'file:']

/** Whether a URL from outside may be opened. */
export function isSafeUrl(url: string): boolean {
  const parsed = parseUrl(url)
  return parsed !== undefined && !unsafeSchemes.includes(parsed.protocol)
}

function openInBrowser(url: string): boolean {
  if (!/^https?:/i.test(url)) {
    // Mail, phone and store URLs open another app, and the page stays.
    location.href = url
    return true
  }
  const page = window.open(url, '_blank')
  if (page) page.opener = null
  return page !== null
}

/** Calls the listener with each deep link, also with the one that has started the app. */
export async function onAppUrlOpen(listener: (url: string) => void): Promise<void> {
  if (isNative()) await (await import('./phone')).onAppUrlOpen(listener)
}

let last: { readonly url: string; readonly time: number; readonly isOpen: Promise<boolean> } | undefined

const open = async (url: string) => (isNative() ? (await import('./phone')).open(url) : openInBrowser(url))

/** Opens a URL in the browser, the app store or the mail app, once for a double tap. Resolves to whether it is open. */
export async function openUrlExternally(url: string): Promise<boolean> {
  if (!isSafeUrl(url)) return false
  const time = performance.now()
  if (last?.url !== url || time - last.time > DOUBLE_TAP) last = { url, time, isOpen: open(url) }
  return last.isOpen
}

/** Opens a page that returns to the app by a deep link. On iPhones it stays open above the app until `closeSignInPage`. */
export async function openSignInPage(url: string): Promise<boolean> {
  if (platform() !== 'ios') return openUrlExternally(url)
  await (await import('./phone')).openOver(url)
  return true
}

export async function closeSignInPage(): Promise<void> {
  if (platform() === 'ios') await (await import('./phone')).closeOver()
}
