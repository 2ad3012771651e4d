import { chromium, devices } from '@playwright/test'

import { browserPath } from '../browser.mjs'
import { startQuietBrowser } from './quiet-browser.mjs'

export const CPU_SLOWDOWN = 4

export const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
export const milliseconds = (value) => `${value < 20 ? value.toFixed(1) : Math.round(value)} ms`

// Requests to external hosts fail at once, so that no measurement depends on the network.
const args = ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1']
// For each new page these features load two large pages of the address bar, which a web view does not have.
const noAddressBar = '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'
const screen = { width: 393, height: 852 }
// The popups of the admins would cover the measured page.
const hidePopups = `localStorage.hide_popup_until_1 = localStorage.hide_popup_until_2 = '9999999999999'`

export const openQuietBrowser = () => startQuietBrowser(browserPath, [...args, noAddressBar])

/** Playwright's browser, for measurements that need its clicks, screenshots or fake clock. */
export const openBrowser = () => chromium.launch({ args, executablePath: browserPath })

/** Returns an init script for a page that starts with the user signed in. */
export async function signInScript(user, { address }) {
  const body = JSON.stringify({ email: `${user}@fans.test`, password: 'fan' })
  const headers = { 'content-type': 'application/json' }
  const response = await fetch(`${address}/auth/v1/token?grant_type=password`, { method: 'POST', headers, body })
  return `localStorage['secure.session'] = ${JSON.stringify(await response.text())}`
}

/** Opens a page with empty storage on a slow phone. Without tracing, which would slow it down further. */
export async function openPage(browser, prepare = async () => {}) {
  const context = await browser.newContext({ ...devices['Pixel 7'], viewport: screen })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  await page.addInitScript(hidePopups)
  await prepare(page)
  return { page, cdp, close: () => context.close() }
}

/** Opens the URL with empty storage on a slow phone, in a browser of `openQuietBrowser`. */
export async function visitQuietly(browser, address, script = '') {
  const page = await browser.newPage()
  await page.send('Page.enable')
  await page.send('Emulation.setDeviceMetricsOverride', { ...screen, deviceScaleFactor: 2.625, mobile: true })
  await page.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  await page.send('Emulation.setUserAgentOverride', { userAgent: devices['Pixel 7'].userAgent })
  await page.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  await page.send('Page.addScriptToEvaluateOnNewDocument', { source: `${hidePopups}\n${script}` })
  await page.send('Page.navigate', { url: address })
  return page
}

/** Runs in the page: calls `find` in each frame until it returns something. */
export const until = `async (find) => {
  for (const start = performance.now(); performance.now() - start < 30_000; await new Promise(requestAnimationFrame)) {
    const found = find()
    if (found) return found
  }
  throw new Error(\`Nothing found in 30 seconds by \${find}\`)
}`

/** Returns the milliseconds from the start of a first visit until `isReady` returns true in the page. */
export async function firstVisit(browser, address, isReady) {
  const page = await visitQuietly(
    browser,
    address,
    `window.readyAt = new Promise((resolve, reject) => {
      setTimeout(() => reject(new Error('The page was not ready within a minute')), 60_000)
      const check = () => (document.body && (${isReady})() ? resolve(performance.now()) : requestAnimationFrame(check))
      check()
    })`,
  )
  const time = await page.evaluate('readyAt')
  await page.close()
  return time
}

/** Times a minimal React page. The result depends on how busy the machine is, so alternate it with the measured visits. */
export const visitBarePage = (browser, { address }) =>
  firstVisit(browser, `${address}/bench/bare.html`, () => document.querySelector('[data-ready]'))

/** Returns the median of five visits, for measurements that have no visits to alternate with. */
export async function timeBarePage(browser, world) {
  const times = []
  for (let visit = 0; visit < 5; visit++) times.push(await visitBarePage(browser, world))
  return median(times)
}
