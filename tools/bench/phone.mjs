import { chromium, devices } from '@playwright/test'

import { browserPath } from '../browser.mjs'
import { startQuietBrowser } from './quiet-browser.mjs'

export const SLOWER = 4

export const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
export const milliseconds = (value) => `${value < 20 ? value.toFixed(1) : Math.round(value)} ms`

// Names from outside lead nowhere at once, as if the phone had them already.
const args = ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1']
// With every new page these load two large ones for the address bar, which no phone's web view has.
const noAddressBar = '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'
const screen = { width: 393, height: 852 }
// The operators' popups would lie over what is measured.
const hidePopups = `localStorage.hide_popup_until_1 = localStorage.hide_popup_until_2 = '9999999999999'`

export const openQuietBrowser = () => startQuietBrowser(browserPath, [...args, noAddressBar])

/** The browser for what takes more than a moment: pages can be looked at, clicked and given another clock. */
export const openBrowser = () => chromium.launch({ args, executablePath: browserPath })

/** The script that has a page find somebody signed in when it begins. */
export async function signedIn(person, { address }) {
  const body = JSON.stringify({ email: `${person}@fans.test`, password: 'fan' })
  const headers = { 'content-type': 'application/json' }
  const answer = await fetch(`${address}/auth/v1/token?grant_type=password`, { method: 'POST', headers, body })
  return `localStorage['secure.session'] = ${JSON.stringify(await answer.text())}`
}

/** A page on a phone that has never been there. Nothing records it: that alone would slow it down. */
export async function openPage(browser, prepare = async () => {}) {
  const context = await browser.newContext({ ...devices['Pixel 7'], viewport: screen })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await page.addInitScript(hidePopups)
  await prepare(page)
  return { page, cdp, close: () => context.close() }
}

/** A first visit of a phone to this address, in a browser of `openQuietBrowser`. */
export async function visitQuietly(browser, address, script = '') {
  const page = await browser.newPage()
  await page.send('Page.enable')
  await page.send('Emulation.setDeviceMetricsOverride', { ...screen, deviceScaleFactor: 2.625, mobile: true })
  await page.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  await page.send('Emulation.setUserAgentOverride', { userAgent: devices['Pixel 7'].userAgent })
  await page.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await page.send('Page.addScriptToEvaluateOnNewDocument', { source: `${hidePopups}\n${script}` })
  await page.send('Page.navigate', { url: address })
  return page
}

/** In the page: waits for something, frame by frame. */
export const until = `async (find) => {
  for (const start = performance.now(); performance.now() - start < 30_000; await new Promise(requestAnimationFrame)) {
    const found = find()
    if (found) return found
  }
  throw new Error(\`\${find} did not come\`)
}`

/** Milliseconds from the start of a first visit until `isReady` holds in the page. */
export async function firstVisit(browser, address, isReady) {
  const page = await visitQuietly(
    browser,
    address,
    `window.readyAt = new Promise((resolve, reject) => {
      setTimeout(() => reject(new Error('The page did not get ready')), 60_000)
      const look = () => (document.body && (${isReady})() ? resolve(performance.now()) : requestAnimationFrame(look))
      look()
    })`,
  )
  const time = await page.evaluate('readyAt')
  await page.close()
  return time
}

/** The least that a React page takes. It depends on how busy the machine is, so it alternates with what is measured. */
export const visitBarePage = (browser, { address }) =>
  firstVisit(browser, `${address}/bench/bare.html`, () => document.querySelector('[data-ready]'))

/** The median of some visits, for a measurement that does not consist of visits itself. */
export async function timeBarePage(browser, world) {
  const times = []
  for (let visit = 0; visit < 5; visit++) times.push(await visitBarePage(browser, world))
  return median(times)
}
