/*
 * Fetches the candidates of the vote inside a page on the slowed-down phone and times 30 parses of
 * that one answer there, so the request itself is not part of the figures.
 */
import { median, openPage, timeBarePage } from './phone.mjs'

export async function measureReading({ browser, quietBrowser, world, report }) {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/bench/reading.html`)
  const select = 'id,vote_id,vote_total,artist(id,name,image,artist_group(id,name,image)),artist_group(id,name,image)'
  const times = await page.evaluate(async (path) => {
    const answer = await fetch(path)
    return window.timeReading(await answer.json(), 30)
  }, `/rest/v1/vote_item?vote_id=eq.${world.voteId}&select=${select}`)
  await close()
  report({ what: 'Reading 500 candidates into records, for the first time', time: times[0] })
  // The first run stays in this median, where one value of 30 hardly counts.
  report({ what: '… and then', time: median(times), bare: await timeBarePage(quietBrowser, world), ratio: 0.1 })
}
