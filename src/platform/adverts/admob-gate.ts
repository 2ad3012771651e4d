import { withTimeout } from '#/core/timeout'
import { ConsentService } from '#/platform/consent'

import type { AdMob } from './adverts'
import { adverts } from './installed'

/** No ad can be requested: the user's decision about consent is missing, or AdMob failed to start. */
export class AdsUnavailable extends Error {
  override readonly name = 'AdsUnavailable'
}

/** In milliseconds. */
const TIMEOUT = 5_000

let start: Promise<AdMob> | undefined

async function initialize(): Promise<AdMob> {
  const { admob } = await adverts()
  await admob.start()
  return admob
}

/**
 * Starts AdMob once. Asks the user for consent first, where that is required. After a failure the next call tries again.
 * Rejects with `AdsUnavailable`.
 */
export async function startAdMob(): Promise<AdMob> {
  if (!(await ConsentService.canRequestAds())) {
    throw new AdsUnavailable('UMP does not currently permit ad requests')
  }
  start ??= initialize().catch((error: unknown) => {
    start = undefined
    throw error
  })
  return withTimeout(TIMEOUT, start, 'AdMob is not ready').catch((cause: unknown) => {
    throw new AdsUnavailable('AdMob is not ready', { cause })
  })
}

/** Every request for an AdMob ad must go through here: it waits for the consent and for AdMob. */
export const runWithAdRequestGate = async <Result>(request: (admob: AdMob) => Promise<Result>): Promise<Result> =>
  request(await startAdMob())
