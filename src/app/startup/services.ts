import { initializeSupabase } from '#/backend'
import { later } from '#/core/later'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { isLoggedIn, launchSessionTracking, refreshUserInfo } from '#/features/account'
import { handlePushTaps } from '#/features/notifications'
import { texts } from '#/l10n'
import { isInstalled } from '#/platform/adverts/installed'
import { isMobile, isNative, onResume } from '#/platform/runtime'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { retryableStages, runStartupStage } from './stage'

/** In milliseconds. */
const STAGE_TIMEOUT = 10_000

/** If the services are started again after a failure, stages that have succeeded are skipped. */
const once = retryableStages()
const stage = (name: string, body: () => unknown) => once(name, () => runStartupStage(name, body))
const stageWithTimeout = (name: string, body: () => unknown) =>
  withTimeout(STAGE_TIMEOUT, stage(name, body), `The startup stage ${name} took too long`)

/** Sends the events that were not delivered before the app was closed. */
const launchOutbox = () => later(async () => (await import('#/analytics/outbox/delivery')).flush())

const launchViewReports = () =>
  later(async () => (await import('#/features/free-candy/shortform/view-reports')).reportUnsentViews())

async function refreshWallet(): Promise<void> {
  try {
    await (await import('#/features/wallet/wallet-summary')).refreshWalletOnResume()
  } catch (error) {
    logger.warning('Refreshing the wallet failed', error)
  }
}

/** Not deferred by `later`: a user may open an ad in another app, and return, before the deferred work has begun. */
const launchWalletRefresh = () => void onResume(() => void refreshWallet())

/** The user may have changed the profile on another phone. */
const launchProfileRefresh = () => void onResume(() => void (isLoggedIn() && refreshUserInfo()))

const launchScreenViews = () => later(async () => (await import('./screen-views')).reportScreenViews())

const launchPatches = () => later(async () => (await import('./patches')).watchPatches())

const showLinkError = () => SnackbarUtil.showErrorSnackbar(texts().cannotOpenLink)

const followLinks = async () => (await import('#/navigation/app-links')).handleAppLinks(showLinkError)

const logLinkFailure = (error: unknown) => logger.error('Listening for links and tapped pushes failed', error)

const launchConsent = () =>
  later(async () => {
    const { ConsentService } = await import('#/platform/consent')
    await stage('privacy-consent', () => ConsentService.canRequestAds())
  })

/** An ad that is requested earlier starts AdMob itself. */
const launchAdverts = () =>
  later(async () => {
    const { connectTapjoy, startAdMob } = await import('#/platform/adverts')
    await Promise.all([stage('tapjoy', connectTapjoy), isInstalled('admob') && stage('admob', startAdMob)])
  })

async function startServices(): Promise<void> {
  await stageWithTimeout('supabase', initializeSupabase)
  // Awaited, because a link or a push that has started the app determines the first screen.
  await Promise.all([stage('pushes', handlePushTaps), isNative() && stage('branch', followLinks)]).catch(logLinkFailure)
  // Only ads need the consent, so only users who can see ads are asked.
  if (isMobile() && isInstalled('admob')) await once('consent', launchConsent)
  if (isMobile()) await once('patches', launchPatches)
  await once('analytics-outbox-launch', launchOutbox)
  await once('screen-views', launchScreenViews)
  if (isMobile()) await once('adverts-launch', launchAdverts)
  await stage('auth', launchSessionTracking)
  await once('wallet-refresh', launchWalletRefresh)
  await once('profile-refresh', launchProfileRefresh)
  await once('watched-films', launchViewReports)
}

let attempt: Promise<void> | undefined
let failed = false

/** Starts the services. Concurrent calls share one run, and a call after a failure retries the failed stages. */
export function ensureSdkReadiness(): Promise<void> {
  if (attempt && !failed) return attempt
  failed = false
  attempt = startServices()
  attempt.catch(() => {
    failed = true
  })
  return attempt
}

/** Returns the latest run, also if it has failed. Starts the services if there is none. */
export const currentSdkReadiness = (): Promise<void> => attempt ?? ensureSdkReadiness()
