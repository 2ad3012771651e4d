import { firstVisit, median, openPage, visitBarePage } from './phone.mjs'

const VISITS = 9

const isHomeShown = () => document.querySelector('[data-page=HomePage]')?.textContent.includes('모두의 투표')

/** Kilobytes of script that come over the network until the home stands. */
async function weighScript(browser, address) {
  const { page, cdp, close } = await openPage(browser)
  const scripts = new Set()
  let weight = 0
  await cdp.send('Network.enable')
  cdp.on('Network.responseReceived', ({ requestId, type }) => type === 'Script' && scripts.add(requestId))
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) weight += encodedDataLength / 1000
  })
  await page.goto(address)
  await page.waitForFunction(isHomeShown)
  await close()
  return weight
}

export async function measureFirstLoad({ browser, quietBrowser, world, report }) {
  // A phone also checks its connection, its version and itself before it shows the home.
  const address = `${world.address}/app/?device=android`
  const weight = Math.round(await weighScript(browser, address))
  report({ what: 'Script to the first home screen (gzip)', figure: `${weight} kB`, value: weight, limit: 145 })

  const [bare, home] = [[], []]
  for (let visit = 0; visit < VISITS; visit++) {
    bare.push(await visitBarePage(quietBrowser, world))
    home.push(await firstVisit(quietBrowser, address, isHomeShown))
  }
  report({ what: 'The first home screen', time: median(home), bare: median(bare), ratio: 5 })
}
