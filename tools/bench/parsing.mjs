/*
 * Times the parsing of one vote's candidates inside the page; the request itself is not part of
 * the time passed to the report.
 */
import { median, openPage, timeBarePage } from './phone.mjs'

export async function measureParsing({ browser, quietBrowser, world, report }) {
  const { page, close } = await openPage(browser)
  await page.goto(`${world.address}/bench/parsing.html`)
  const select = 'id,vote_id,vote_total,artist(id,name,image,artist_group(id,name,image)),artist_group(id,name,image)'
  const times = await page.evaluate(async (path) => {
    const response = await fetch(path)
    return window.timeParsing(await response.json(), 30)
  }, `/rest/v1/vote_item?vote_id=eq.${world.voteId}&select=${select}`)
  await close()
  report({ what: 'Parsing 500 candidates for the first time', time: times[0] })
  // The target is a tenth of the bare page's time: 20 ms if that takes 200 ms. The first parse has
  // no target.
  report({ what: 'Parsing them again', time: median(times), bare: await timeBarePage(quietBrowser, world), ratio: 0.1 })
}
