import { withTimeout } from '#/core/timeout'
import { ConsentService } from '#/platform/consent'

import type { AdMob } from './adverts'
import { adverts } from './installed'

/** AdMob may not be asked for adverts now, or cannot be. */
export class AdsUnavailable extends Error {
  override readonly name = 'AdsUnavailable'
}

const timeLimit = 5_000

let start: Promise<AdMob> | undefined

async function begin(): Promise<AdMob> {
  const { admob } = await adverts()
  await admob.start()
  return admob
}

/** Starts AdMob once, after the person has been asked; after a failure whoever needs it next tries again. */
export async function startAdMob(): Promise<AdMob> {
  if (!(await ConsentService.canRequestAds())) {
    throw new AdsUnavailable('UMP does not currently permit ad requests')
  }
  start ??= begin().catch((error: unknown) => {
    start = undefined
    throw error
  })
  return withTimeout(timeLimit, start, 'AdMob is not ready').catch((cause: unknown) => {
    throw new AdsUnavailable('AdMob is not ready', { cause })
  })
}

/** Every request for an advert of AdMob goes through here. */
export const runWithAdRequestGate = async <Answer>(request: (admob: AdMob) => Promise<Answer>): Promise<Answer> =>
  request(await startAdMob())
