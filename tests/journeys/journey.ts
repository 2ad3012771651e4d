// End-to-end (e2e) tests with Playwright: fixtures and helpers.
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'

import { test as base, expect, type Locator, type Page, type Route } from '@playwright/test'
import axe, { type AxeResults } from 'axe-core'

export { expect, type Page } from '@playwright/test'

interface StartOptions {
  /** Makes the browser behave as a phone: the start also checks the connection, the version and the device. */
  readonly device?: 'android'
  /** Starts without a network until `goOnline`. The application itself loads, as it does on a phone. */
  readonly isOffline?: boolean
  /** A language code as the settings store it: "en", "zh_TW". Korean by default. */
  readonly language?: string
  /** Shows the admins' popups. By default they are hidden, as if the user had chosen not to see them for a week. */
  readonly showPopups?: boolean
  /** The deep link that opens the application: "vote/detail/3". */
  readonly link?: string
}

interface Fixtures {
  /** A backend for this test alone. */
  readonly world: { readonly address: string }
  /** Opens the application with empty storage, except for what the test has put there. */
  readonly openApp: (page: Page, options?: StartOptions) => Promise<void>
}

/** Returns the text of the top dialog or page. Logged for a failed test, because CI keeps only the log. */
const visibleText = (page: Page) =>
  page.evaluate(() => {
    const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
    return middle?.closest<HTMLElement>('[role=dialog], main, body')?.innerText.slice(0, 500)
  })

/** Milliseconds before a tap. Users look first, and the application ignores earlier taps (`navigation/stray-taps`). */
const LOOK_TIME = 650

type Tap = (this: Locator, options?: { trial?: boolean }) => Promise<void>

/** Waits until the control can be tapped and the user has looked at it. */
const lookFirst = (tap: Tap): Tap =>
  async function (options) {
    await tap.call(this, { ...options, trial: true })
    await pause(LOOK_TIME)
    await tap.call(this, options)
  }

/** Delays every tap on a locator until the returned function is called. `page.mouse` taps without a delay. */
function lookBeforeTaps(page: Page): () => void {
  const locators = Object.getPrototypeOf(page.locator('body')) as Pick<Locator, 'click' | 'dblclick' | 'check'>
  const { click, dblclick, check } = locators
  Object.assign(locators, { click: lookFirst(click), dblclick: lookFirst(dblclick), check: lookFirst(check) })
  return () => Object.assign(locators, { click, dblclick, check })
}

/** Each test has its own world: users, votes and candy that no other test sees or changes. */
export const test = base.extend<Fixtures>({
  page: async ({ page }, provide, testInfo) => {
    const stopLooking = lookBeforeTaps(page)
    await provide(page)
    stopLooking()
    // A request that the test intercepts may still be pending when the test ends.
    if (!page.isClosed()) await page.unrouteAll({ behavior: 'ignoreErrors' })
    if (testInfo.status !== testInfo.expectedStatus) console.log(`${testInfo.title}\n${await visibleText(page)}\n`)
  },
  world: async ({ request, baseURL }, provide) => {
    const response = await request.post('/worlds')
    const { path } = (await response.json()) as { path: string }
    await provide({ address: `${baseURL}${path}` })
  },
  openApp: async ({ world }, provide) => {
    await provide(async (page, { device, isOffline, language, link, showPopups } = {}) => {
      const preferences = {
        ...(device && { device }),
        ...(isOffline && { offline: 'yes' }),
        ...(language && { language }),
        ...(!showPopups && { hide_popup_until_1: '9999999999999', hide_popup_until_2: '9999999999999' }),
      }
      // Only once: a reload must keep what the test has changed.
      await page.addInitScript((initial) => {
        if (!sessionStorage.visited) Object.assign(localStorage, initial)
        sessionStorage.visited = 'yes'
      }, preferences)
      await page.goto(`${world.address}/app/${link ? `#${link}` : ''}`)
      // On a busy machine the first screen may take longer than the timeout of an expectation.
      await page.locator('#root :is(button, h1)').first().waitFor()
    })
  },
})

export const goOnline = (page: Page) => page.evaluate(() => localStorage.removeItem('offline'))

export async function requestSession(page: Page, address: string, user: string): Promise<string> {
  const data = { email: `${user}@fans.test`, password: 'fan' }
  return (await page.request.post(`${address}/auth/v1/token?grant_type=password`, { data })).text()
}

/** For direct requests to the backend, as another phone or an admin would send them. */
export async function apiCredentials(page: Page, address: string, user: string) {
  const session = JSON.parse(await requestSession(page, address, user)) as {
    access_token: string
    user: { id: string }
  }
  return { userId: session.user.id, headers: { authorization: `Bearer ${session.access_token}` } }
}

/** Runs in the page. */
export const storeSession = (session: string) => localStorage.setItem('secure.session', session)

/** Makes every page load start with this user signed in. Call it before `openApp`. */
export const signInBeforeStart = async (page: Page, address: string, user = 'rich') =>
  page.addInitScript(storeSession, await requestSession(page, address, user))

/** Holds these requests until the returned function is called, and then lets the server respond by default. */
export async function holdRequests(
  page: Page,
  url: string | RegExp,
  respond = (route: Route) => route.continue(),
): Promise<() => void> {
  let release = () => {}
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  await page.route(url, async (route) => {
    await isReleased
    await respond(route)
  })
  return release
}

/** Serves one file from another origin, without CORS headers. Returns the URL. */
export async function serveWithoutCors(type: string, file: string | Buffer): Promise<string> {
  const server = createServer((_, response) => response.setHeader('content-type', type).end(file))
  await once(server.listen(0, '127.0.0.1').unref(), 'listening')
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

/** Moves a finger up or down. The mouse wheel also scrolls where a touch cannot. */
export async function swipe(page: Page, from: number, to: number): Promise<void> {
  const touch = await page.context().newCDPSession(page)
  for (const part of [0, 0.25, 0.5, 0.75, 1]) {
    const type = part === 0 ? 'touchStart' : 'touchMove'
    const touchPoints = [{ x: 200, y: from + part * (to - from) }]
    await touch.send('Input.dispatchTouchEvent', { type, touchPoints })
  }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** The page has to be scrolled to its top. */
export const pullToRefresh = (page: Page) => swipe(page, 300, 500)

/** Checks names, roles, contrast and the other rules of axe on the current screen. */
export async function expectAccessible(page: Page): Promise<void> {
  // During a fade the contrast is too low.
  await page.evaluate(() => {
    const running = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity)
    return Promise.allSettled(running.map(({ finished }) => finished))
  })
  await page.evaluate(axe.source)
  const { violations } = await page.evaluate<AxeResults>('axe.run()')
  const findings = violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`))
  expect(findings).toEqual([])
}
