import { setTimeout } from 'node:timers/promises'

import { median, signedIn, until, visitBarePage, visitQuietly } from './phone.mjs'

const TIMES = 5

/** Where a person is, what they tap, and how many of which rows then fill the screen. A new room is a line here. */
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
    by: '서하린',
    tap: '첫 공연 가시는 분들께',
    rows: '[data-page=PostViewPage] article span',
    count: 6,
    ratio: 5,
  },
  {
    what: 'The readings of somebody',
    person: 'rich',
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

/** Milliseconds from a tap until the page that it opens fills the screen. */
async function openOnce(browser, world, { at = '', by, tap, rows, count, person }) {
  const session = person && (await signedIn(person, world))
  const page = await visitQuietly(browser, `${world.address}/app/${at}`, session)
  if (by) await page.evaluate(`${buttonNamed(by)}.then((button) => button.click())`)
  // By then the application has fetched what may come next, and the button is the one that stays.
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
  for (const { what, ratio, ...way } of pages) {
    const [bare, opened] = [[], []]
    for (let time = 0; time < TIMES; time++) {
      bare.push(await visitBarePage(quietBrowser, world))
      opened.push(await openOnce(quietBrowser, world, way))
    }
    report({ what, time: median(opened), bare: median(bare), ratio })
  }
}
