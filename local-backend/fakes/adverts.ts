import { randomUUID } from 'node:crypto'

import { Hono } from 'hono'

import { objectOf } from '../server/body'
import type { FakeServiceWorld } from '../server/fake-service'
import { reports, type Report } from './adverts/reports'

/**
 * The servers of the companies whose adverts and missions we show. Each tells ours what a person has done, before the
 * phone hears of it; the answer is that of our server.
 *
 * - `POST /watched` `{ claim }`: an advert was seen to its end; `isValid: false` when the company doubts it.
 *   The claim is the `signed_token` that the application has handed over
 * - `POST /missions` `{ network, userId, amount }`: a mission wall ("tapjoy", "pincrux") pays
 */
export function routes({ call }: FakeServiceWorld): Hono {
  const networks = new Hono()
  const tell = (report: Report) => call('/functions/v1/callback-ad-network', { report: reports.sign(report) })

  networks.post('/watched', async (context) => {
    const { claim, isValid = true } = await objectOf(context.req.raw)
    return tell({ claim: String(claim), isValid: Boolean(isValid) })
  })
  networks.post('/missions', async (context) => {
    const { network, userId, amount } = await objectOf(context.req.raw)
    return tell({ network: String(network), transaction: randomUUID(), userId: String(userId), amount: Number(amount) })
  })
  return networks
}
