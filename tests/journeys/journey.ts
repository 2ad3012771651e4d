import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'

import { test as base, expect, type Locator, type Page } from '@playwright/test'
import axe, { type AxeResults } from 'axe-core'

export { expect, type Page } from '@playwright/test'

interface Visit {
  /** Counts the browser as a phone, which then also checks its connection, its version and itself. */
  readonly device?: 'android'
  /** Without a network until `goOnline`; the application itself is there already, as on a phone. */
  readonly isOffline?: boolean
  /** Korean unless the person has chosen another one: "en", "zh_TW". */
  readonly language?: string
  /** Otherwise the operators' popups are hidden, as if the person had seen them yesterday. */
  readonly seesPopups?: boolean
  /** Where the visit begins, as a link from outside would name it: "vote/detail/3". */
  readonly link?: string
}

interface Ground {
  /** This journey's own backend, and where it answers. */
  readonly world: { readonly address: string }
  /** Opens the application as a person would who has never been here. */
  readonly openApp: (page: Page, visit?: Visit) => Promise<void>
}

/** What a journey that failed was looking at: of another machine there is only its log. */
const onTop = (page: Page) =>
  page.evaluate(() => {
    const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
    return middle?.closest<HTMLElement>('[role=dialog], main, body')?.innerText.slice(0, 500)
  })

/** In milliseconds. Users look before they tap, and the app ignores taps that come sooner (`navigation/stray-taps`). */
const LOOK = 650

type Tap = (this: Locator, options?: { trial?: boolean }) => Promise<void>

/** Waits until the control can be tapped, and then as long as a user looks at it. */
const lookFirst = (tap: Tap): Tap =>
  async function (options) {
    await tap.call(this, { ...options, trial: true })
    await pause(LOOK)
    await tap.call(this, options)
  }

/** Until the returned function is called, every tap on a locator looks first. `page.mouse` taps at once. */
function lookBeforeTaps(page: Page): () => void {
  const locators = Object.getPrototypeOf(page.locator('body')) as Pick<Locator, 'click' | 'dblclick' | 'check'>
  const { click, dblclick, check } = locators
  Object.assign(locators, { click: lookFirst(click), dblclick: lookFirst(dblclick), check: lookFirst(check) })
  return () => Object.assign(locators, { click, dblclick, check })
}

/** Each test has a world of its own: people, votes and candy that no other test sees. */
export const test = base.extend<Ground>({
  page: async ({ page }, give, journey) => {
    const stopLooking = lookBeforeTaps(page)
    await give(page)
    stopLooking()
    // An answer that a journey has changed may still be on its way when it ends.
    if (!page.isClosed()) await page.unrouteAll({ behavior: 'ignoreErrors' })
    if (journey.status !== journey.expectedStatus) console.log(`${journey.title}\n${await onTop(page)}\n`)
  },
  world: async ({ request, baseURL }, give) => {
    const answer = await request.post('/worlds')
    const { path } = (await answer.json()) as { path: string }
    await give({ address: `${baseURL}${path}` })
  },
  openApp: async ({ world }, give) => {
    await give(async (page, { device, isOffline, language, link, seesPopups } = {}) => {
      const switches = {
        ...(device && { device }),
        ...(isOffline && { offline: 'yes' }),
        ...(language && { language }),
        ...(!seesPopups && { hide_popup_until_1: '9999999999999', hide_popup_until_2: '9999999999999' }),
      }
      // Once: what the person changes later stays when the page is loaded again.
      await page.addInitScript((first) => {
        if (!sessionStorage.visited) Object.assign(localStorage, first)
        sessionStorage.visited = 'yes'
      }, switches)
      await page.goto(`${world.address}/app/${link ? `#${link}` : ''}`)
      // Until there is a screen, a busy machine may take longer than any expectation waits.
      await page.locator('#root :is(button, h1)').first().waitFor()
    })
  },
})

export const goOnline = (page: Page) => page.evaluate(() => localStorage.removeItem('offline'))

export async function sessionOf(page: Page, address: string, person: string): Promise<string> {
  const data = { email: `${person}@fans.test`, password: 'fan' }
  return (await page.request.post(`${address}/auth/v1/token?grant_type=password`, { data })).text()
}

/** Who asks the backend by themselves: on another phone, or at the operators' desk. */
export async function callerOf(page: Page, address: string, person: string) {
  const session = JSON.parse(await sessionOf(page, address, person)) as { access_token: string; user: { id: string } }
  return { userId: session.user.id, headers: { authorization: `Bearer ${session.access_token}` } }
}

export const keepSession = (session: string) => localStorage.setItem('secure.session', session)

/** The application as somebody left it who is signed in. */
export const stayedSignedIn = async (page: Page, address: string, person = 'rich') =>
  page.addInitScript(keepSession, await sessionOf(page, address, person))

/** A service at an address of its own that hands out one file, and lets no page read it. */
export async function closedService(type: string, file: string | Buffer): Promise<string> {
  const service = createServer((_, answer) => answer.setHeader('content-type', type).end(file)).listen(0, '127.0.0.1')
  await once(service.unref(), 'listening')
  return `http://127.0.0.1:${(service.address() as AddressInfo).port}`
}

/** A finger that moves up or down: a wheel scrolls where a finger may be stuck. */
export async function swipe(page: Page, from: number, to: number): Promise<void> {
  const finger = await page.context().newCDPSession(page)
  for (const part of [0, 0.25, 0.5, 0.75, 1]) {
    const type = part === 0 ? 'touchStart' : 'touchMove'
    const touchPoints = [{ x: 200, y: from + part * (to - from) }]
    await finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** Has a page load anew that stands at its top. */
export const pullDown = (page: Page) => swipe(page, 300, 500)

/** Nothing on the screen that stands there keeps a person from reading or using it, as far as a program can tell. */
export async function expectReadable(page: Page): Promise<void> {
  // Halfway through a fade, everything is pale.
  await page.evaluate(() => {
    const moving = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity)
    return Promise.allSettled(moving.map(({ finished }) => finished))
  })
  await page.evaluate(axe.source)
  const { violations } = await page.evaluate<AxeResults>('axe.run()')
  const findings = violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`))
  expect(findings).toEqual([])
}
