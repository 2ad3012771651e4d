import { initializeSupabase } from '#/backend'
import { later } from '#/core/later'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'
import { launchSessionReports } from '#/features/account'
import { refreshWalletOnResume } from '#/features/wallet'
import { isMobile } from '#/platform/runtime'

import { retryableStages, runStartupStage } from './stage'

const waitingTime = 10_000
const observationTime = 5_000

/** Stands where a service joins the start that the application does not have yet. */
const notYet = () => undefined

/** A stage that succeeded is passed over when the services are started again after a failure. */
const once = retryableStages()
const stage = (name: string, body: () => unknown) => once(name, () => runStartupStage(name, body))
const limited = (name: string, body: () => unknown) =>
  withTimeLimit(waitingTime, stage(name, body), `The startup stage ${name} took too long`)

/** Nobody waits for these services: they only leave a line when they take long. */
async function watch(others: Promise<unknown>): Promise<void> {
  try {
    await withTimeLimit(observationTime, others, 'The other services take long')
  } catch {
    logger.warning(`[Startup] stage=non-auth-sdks observation_timeout_ms=${observationTime}`)
  }
}

/** Delivers what the last run has not delivered. */
const launchOutbox = () => later(async () => (await import('#/analytics/outbox/delivery')).flush())

const launchPatches = () => later(async () => (await import('./patches')).followPatches())

const settleConsent = async () => (await import('#/platform/consent')).ConsentService.canRequestAds()

/** Whoever wants an advert sooner starts AdMob. */
const launchAdverts = () =>
  later(async () => {
    const { connectTapjoy, startAdMob } = await import('#/platform/adverts')
    await Promise.all([stage('tapjoy', connectTapjoy), stage('admob', startAdMob)])
  })

async function startServices(): Promise<void> {
  await limited('supabase', initializeSupabase)
  // Only adverts wait for the person's answer.
  if (isMobile()) void stage('privacy-consent', settleConsent)
  if (isMobile()) await once('patches', launchPatches)
  await once('analytics-outbox-launch', launchOutbox)
  if (isMobile()) await once('adverts-launch', launchAdverts)
  const others = stage('branch', notYet).catch((error: unknown) => logger.error('A service did not start', error))
  await stage('auth', launchSessionReports)
  await once('wallet-refresh', refreshWalletOnResume)
  void watch(others)
}

let attempt: Promise<void> | undefined
let failed = false

/** Starts the services, joins their running start, or starts again what failed. */
export function ensureSdkReadiness(): Promise<void> {
  if (attempt && !failed) return attempt
  failed = false
  attempt = startServices()
  attempt.catch(() => {
    failed = true
  })
  return attempt
}

/** The latest start of the services, whatever became of it. */
export const currentSdkReadiness = (): Promise<void> => attempt ?? ensureSdkReadiness()
