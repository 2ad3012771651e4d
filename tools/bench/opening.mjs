import { setTimeout } from 'node:timers/promises'

import { median, signInScript, until, visitBarePage, visitQuietly } from './phone.mjs'

const RUNS = 5

/**
 * Each page has its start URL (`at`), its button (`tap`, after `firstTap`) and the rows that fill the screen. `user` is
 * signed in. Add a line to measure another page.
 */
const pages = [
  {
    what: 'A vote of 500 candidates',
    tap: '모두의 투표',
    rows: '[data-page=VoteDetailPage] li button',
    count: 4,
    ratio: 2.5,
  },
  { what: 'The store', tap: '상점', rows: '[data-page=StorePage] li button', count: 6, ratio: 5 },
  {
    what: 'The boards of an artist',
    at: '#community/board_list',
    tap: '서하린',
    rows: '[data-page=BoardHomePage] article',
    count: 6,
    ratio: 5,
  },
  {
    what: 'A post',
    at: '#community/board_list',
    firstTap: '서하린',
    tap: '첫 공연 가시는 분들께',
    rows: '[data-page=PostViewPage] article span',
    count: 6,
    ratio: 5,
  },
  {
    what: 'The readings of a user',
    user: 'rich',
    at: '#community/board_detail/1',
    tap: '나와의 궁합',
    rows: '[data-page=GoonghapListPage] button',
    count: 3,
    ratio: 5,
  },
]

const buttonNamed = (name) =>
  `(${until})(() => [...document.querySelectorAll('button')].find((button) =>
    (button.ariaLabel ?? button.textContent).includes('${name}')))`

/** Returns the milliseconds from the tap until the page fills the screen. */
async function openOnce(browser, world, { at = '', firstTap, tap, rows, count, user }) {
  const session = user && (await signInScript(user, world))
  const page = await visitQuietly(browser, `${world.address}/app/${at}`, session)
  if (firstTap) await page.evaluate(`${buttonNamed(firstTap)}.then((button) => button.click())`)
  // After five seconds the next pages are preloaded, and no render replaces the button any more.
  await page.evaluate(`${buttonNamed(tap)}.then(() => {})`)
  await setTimeout(5_000)
  await page.evaluate(`${buttonNamed(tap)}.then((button) => void (window.tapped = button))`)
  const time = await page.evaluate(`(async () => {
    const start = performance.now()
    tapped.click()
    await (${until})(() => document.querySelectorAll('${rows}').length >= ${count})
    return performance.now() - start
  })()`)
  await page.close()
  return time
}

export async function measureOpening({ quietBrowser, world, report }) {
  for (const { what, ratio, ...steps } of pages) {
    const [bare, opened] = [[], []]
    for (let run = 0; run < RUNS; run++) {
      bare.push(await visitBarePage(quietBrowser, world))
      opened.push(await openOnce(quietBrowser, world, steps))
    }
    report({ what, time: median(opened), bare: median(bare), ratio })
  }
}
