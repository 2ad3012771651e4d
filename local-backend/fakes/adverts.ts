import { randomUUID } from 'node:crypto'

import { Hono } from 'hono'

import { objectOf } from '../server/body'
import type { FakeServiceWorld } from '../server/fake-service'
import { reports, type Report } from './adverts/reports'

/**
 * The servers of the ad networks and offerwalls. The simulators in the application call them when an ad or a mission
 * ends. They call our edge function, as the real ones do, and return its response.
 *
 * - `POST /watched` `{ claim, isValid }`: an ad was watched to its end. `claim` is the `signed_token` that the
 *   application passed to the ad. `isValid: false` means that the network rejects the view
 * - `POST /missions` `{ network, userId, amount }`: a mission of an offerwall ("tapjoy", "pincrux") was completed
 */
export function routes({ call }: FakeServiceWorld): Hono {
  const networks = new Hono()
  const callBack = (report: Report) => call('/functions/v1/callback-ad-network', { report: reports.sign(report) })

  networks.post('/watched', async (context) => {
    const { claim, isValid = true } = await objectOf(context.req.raw)
    return callBack({ claim: String(claim), isValid: Boolean(isValid) })
  })
  networks.post('/missions', async (context) => {
    const { network, userId, amount } = await objectOf(context.req.raw)
    const reward = { userId: String(userId), amount: Number(amount) }
    return callBack({ network: String(network), transaction: randomUUID(), ...reward })
  })
  return networks
}
