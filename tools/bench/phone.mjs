import { execFileSync } from 'node:child_process'

import { chromium, devices } from '@playwright/test'

export const SLOWER = 4

export const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
export const milliseconds = (value) => `${value < 20 ? value.toFixed(1) : Math.round(value)} ms`

export function openBrowser() {
  const search = 'command -v chromium || command -v google-chrome || true'
  const executablePath = execFileSync('sh', ['-c', search], { encoding: 'utf8' }).trim()
  // Names from outside lead nowhere at once, as if the phone had them already.
  const args = ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1']
  return chromium.launch({ args, ...(executablePath ? { executablePath } : { channel: 'chrome' }) })
}

/** A page on a phone that has never been there. Nothing records it: that alone would slow it down. */
export async function openPage(browser, prepare = async () => {}) {
  const context = await browser.newContext({ ...devices['Pixel 7'], viewport: { width: 393, height: 852 } })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  // The operators' popups would lie over what is measured.
  await page.addInitScript(`localStorage.hide_popup_until_1 = localStorage.hide_popup_until_2 = '9999999999999'`)
  await prepare(page)
  return { page, cdp, close: () => context.close() }
}

/** Milliseconds from the start of a first visit until `isReady` holds in the page. */
export async function firstVisit(browser, address, isReady) {
  const { page, close } = await openPage(browser, (page) =>
    page.addInitScript(`window.readyAt = new Promise((resolve, reject) => {
      setTimeout(() => reject(new Error('The page did not get ready')), 60_000)
      const look = () => (document.body && (${isReady})() ? resolve(performance.now()) : requestAnimationFrame(look))
      look()
    })`),
  )
  await page.goto(address)
  const time = await page.evaluate('readyAt')
  await close()
  return time
}

/** The least that a React page takes. It tells how busy the machine is, so it is visited in turn with what is measured. */
export const visitBarePage = (browser, { address }) =>
  firstVisit(browser, `${address}/bench/bare.html`, () => document.querySelector('[data-ready]'))
