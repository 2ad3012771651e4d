/*
 * Measures the script transferred for the first home screen and the time until it appears, the
 * latter against a bare page visited in turn.
 */
import { firstVisit, median, openPage, visitBarePage } from './phone.mjs'

const VISITS = 9

/**
 * Runs inside the page, so it cannot use variables of this module. Before the home exists it
 * returns undefined, and the wait goes on.
 */
const isHomeShown = () => document.querySelector('[data-page=HomePage]')?.textContent.includes('모두의 투표')

/** Returns the kilobytes of script that are transferred until the home is shown. */
async function measureScript(browser, address) {
  const { page, cdp, close } = await openPage(browser)
  const scripts = new Set()
  let kilobytes = 0
  await cdp.send('Network.enable')
  // Only this event tells the type and only loadingFinished the final size, so the request id
  // joins them. Both listeners must be in place before the navigation.
  cdp.on('Network.responseReceived', ({ requestId, type }) => type === 'Script' && scripts.add(requestId))
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) kilobytes += encodedDataLength / 1000
  })
  await page.goto(address)
  await page.waitForFunction(isHomeShown)
  await close()
  return kilobytes
}

export async function measureFirstLoad({ browser, quietBrowser, world, report }) {
  // On a phone the start also checks the connection, the version and the device.
  const address = `${world.address}/app/?device=android`
  const kilobytes = Math.round(await measureScript(browser, address))
  report({ what: 'Script to the first home screen (gzip)', figure: `${kilobytes} kB`, value: kilobytes, limit: 145 })

  const [bare, home] = [[], []]
  for (let visit = 0; visit < VISITS; visit++) {
    bare.push(await visitBarePage(quietBrowser, world))
    home.push(await firstVisit(quietBrowser, address, isHomeShown))
  }
  report({ what: 'The first home screen', time: median(home), bare: median(bare), ratio: 5 })
}
