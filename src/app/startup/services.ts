import { initializeSupabase } from '#/backend'
import { later } from '#/core/later'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { launchSessionTracking } from '#/features/account'
import { handlePushTaps } from '#/features/notifications'
import { texts } from '#/l10n'
import { isInstalled } from '#/platform/adverts/installed'
import { isMobile, isNative, onResume } from '#/platform/runtime'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { retryableStages, runStartupStage } from './stage'

const stageTimeout = 10_000

/** A stage that succeeded is passed over when the services are started again after a failure. */
const once = retryableStages()
const stage = (name: string, body: () => unknown) => once(name, () => runStartupStage(name, body))
const limited = (name: string, body: () => unknown) =>
  withTimeout(stageTimeout, stage(name, body), `The startup stage ${name} took too long`)

/** Delivers what the last run has not delivered. */
const launchOutbox = () => later(async () => (await import('#/analytics/outbox/delivery')).flush())

const launchWatchedFilms = () =>
  later(async () => (await import('#/features/free-candy/shortform/view-reports')).reportUnsentViews())

async function refreshWallet(): Promise<void> {
  try {
    await (await import('#/features/wallet/wallet-summary')).refreshWalletOnResume()
  } catch (error) {
    logger.warning('The wallet is as it was before', error)
  }
}

/** At once: some leave for an advert before anything that is left for later has begun. */
const launchWalletRefresh = () => void onResume(() => void refreshWallet())

const launchScreenViews = () => later(async () => (await import('./screen-views')).reportScreenViews())

const launchPatches = () => later(async () => (await import('./patches')).watchPatches())

const tellLostLink = () => SnackbarUtil.showErrorSnackbar(texts().cannotOpenLink)

const followLinks = async () => (await import('#/navigation/app-links')).handleAppLinks(tellLostLink)

const tellNobodyFollows = (error: unknown) => logger.error('Links from outside lead nowhere', error)

const settleConsent = () =>
  later(async () => {
    const { ConsentService } = await import('#/platform/consent')
    await stage('privacy-consent', () => ConsentService.canRequestAds())
  })

/** Whoever wants an advert sooner starts AdMob. */
const launchAdverts = () =>
  later(async () => {
    const { connectTapjoy, startAdMob } = await import('#/platform/adverts')
    await Promise.all([stage('tapjoy', connectTapjoy), isInstalled('admob') && stage('admob', startAdMob)])
  })

async function startServices(): Promise<void> {
  await limited('supabase', initializeSupabase)
  // The first screen is that of the link or the push which has started the application.
  await Promise.all([stage('pushes', handlePushTaps), isNative() && stage('branch', followLinks)]).catch(
    tellNobodyFollows,
  )
  // Only adverts wait for the person's answer, and only who can see some is asked.
  if (isMobile() && isInstalled('admob')) await once('consent', settleConsent)
  if (isMobile()) await once('patches', launchPatches)
  await once('analytics-outbox-launch', launchOutbox)
  await once('screen-views', launchScreenViews)
  if (isMobile()) await once('adverts-launch', launchAdverts)
  await stage('auth', launchSessionTracking)
  await once('wallet-refresh', launchWalletRefresh)
  await once('watched-films', launchWatchedFilms)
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
