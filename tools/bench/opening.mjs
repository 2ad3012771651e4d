import { median, openPage, visitBarePage } from './phone.mjs'

const TIMES = 5

/** Where a person is, what they tap, and how many of which rows then fill the screen. A new room is a line here. */
const pages = [
  {
    what: 'A vote of 500 candidates',
    tap: '모두의 투표',
    rows: '[data-page=VoteDetailPage] li button',
    count: 4,
    limit: 250,
  },
  { what: 'The store', tap: '상점', rows: '[data-page=StorePage] li button', count: 6, limit: 500 },
  {
    what: 'The boards of an artist',
    at: '#community/board_list',
    tap: '서하린',
    rows: '[data-page=BoardHomePage] article',
    count: 6,
    limit: 500,
  },
  {
    what: 'A post',
    at: '#community/board_list',
    by: '서하린',
    tap: '첫 공연 가시는 분들께',
    rows: '[data-page=PostViewPage] article span',
    count: 6,
    limit: 500,
  },
]

const buttonOf = (page, name) => page.getByRole('button', { name }).first()

/** Milliseconds from a tap until the page that it opens fills the screen. */
async function openOnce(browser, world, { at = '', by, tap, rows, count }) {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/app/${at}`)
  if (by) await buttonOf(page, by).click()
  const button = buttonOf(page, tap)
  await button.waitFor()
  // By then the application has fetched what may come next.
  await page.waitForTimeout(5_000)
  const time = await button.evaluate(
    async (element, { rows, count }) => {
      const start = performance.now()
      element.click()
      while (document.querySelectorAll(rows).length < count) {
        if (performance.now() - start > 20_000) throw new Error(`${rows} did not come`)
        await new Promise(requestAnimationFrame)
      }
      return performance.now() - start
    },
    { rows, count },
  )
  await close()
  return time
}

export async function measureOpening({ browser, world, report }) {
  for (const { what, limit, ...way } of pages) {
    const [bare, opened] = [[], []]
    for (let time = 0; time < TIMES; time++) {
      bare.push(await visitBarePage(browser, world))
      opened.push(await openOnce(browser, world, way))
    }
    report({ what, time: median(opened), bare: median(bare), limit })
  }
}
