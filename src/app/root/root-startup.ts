import { create } from 'zustand'

import { BackendError, queryClient } from '#/backend'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { TimeoutError } from '#/core/timeout'
import { isLoggedIn, refreshUserInfo } from '#/features/account'
import { launchPurchases } from '#/features/store'
import { openLinkInHash, homePage, topScreen } from '#/navigation'
import { isMobile } from '#/platform/runtime'
import { prepareSystemBars } from '#/platform/system-bars'

import { connectionChecks, type ConnectionCheckOperations } from '../startup/connection-checks'
import { startHomePrefetch, waitForHome } from '../startup/home-prefetch'
import { currentSdkReadiness, ensureSdkReadiness } from '../startup/services'
import { retryableStages } from '../startup/stage'
import { appInitializationProvider } from './app-initialization'

export interface StartupPhase {
  readonly isReady: boolean
  /** What has failed. The retry button runs it again. */
  readonly failed?: 'startup' | 'connection'
  /** The cause of the failure is a bug in the app, not the network or the backend. */
  readonly isBroken?: boolean
  /** The connection is being checked again. */
  readonly isRetrying?: boolean
}

/** In milliseconds. After that the splash ends: a page that is still loading shows its skeleton or its own error. */
const TIMEOUT = 1_000

/** Loads the first screen completely before it replaces the splash: the page of a deep link, or else the home page. */
async function loadTopScreen(): Promise<void> {
  openLinkInHash()
  const screen = topScreen()
  const content = screen?.kind === homePage.kind && waitForHome()
  await Promise.race([Promise.allSettled([screen?.component(), content]), pause(TIMEOUT)])
  // A deep link may have opened another screen while this one was loading.
  if (topScreen() !== screen) await loadTopScreen()
}

/**
 * Starts the app while the splash is on screen. `phase` is a store of the progress. Create one for each mount of the root
 * component, and call `stop` when it unmounts: then the store no longer changes.
 */
export function rootStartup(operations: ConnectionCheckOperations) {
  const phase = create<StartupPhase>(() => ({ isReady: false }))
  const stage = retryableStages()
  let isMounted = true
  let isReady = false
  let starting: Promise<void> | undefined
  const showIfMounted = (shown: StartupPhase) => isMounted && phase.setState(shown, true)
  const check = connectionChecks(operations, (result) => isMounted && appInitializationProvider.setState(result))

  const stages: readonly (readonly [string, () => unknown])[] = [
    ['quorvi-purchase-reconciliation-launch', launchPurchases],
    ['quorvi-system-ui', () => void prepareSystemBars()],
    ['app-required-mobile-checks', () => isMobile() && check()],
    ['app-restored-session-refresh', () => void (isLoggedIn() && refreshUserInfo())],
    ['first-page', loadTopScreen],
  ]

  async function attempt(services: Promise<void>): Promise<void> {
    try {
      await services
      void startHomePrefetch()
      for (const [name, body] of stages) {
        if (!isMounted) return
        await stage(name, body)
      }
      isReady = true
      showIfMounted({ isReady })
    } catch (error) {
      logger.error('Starting the app failed', error)
      const isBroken = !(error instanceof BackendError || error instanceof TimeoutError)
      showIfMounted({ isReady, failed: 'startup', isBroken })
    }
  }

  async function retryConnection(): Promise<void> {
    showIfMounted({ isReady, isRetrying: true })
    // Requests over the old connection may hang. The screens send them again when they mount.
    await queryClient.cancelQueries()
    try {
      await check()
      showIfMounted({ isReady })
    } catch (error) {
      logger.error('Checking the connection failed', error)
      showIfMounted({ isReady, failed: 'connection' })
    }
  }

  return {
    phase,
    /** Runs only once, even if it fails. Never rejects: a failure is in `phase`. */
    start: () => (starting ??= attempt(currentSdkReadiness())),
    retry: () => {
      showIfMounted({ isReady })
      void attempt(ensureSdkReadiness())
    },
    retryConnection: () => void retryConnection(),
    stop: () => {
      isMounted = false
    },
  }
}

export type RootStartup = ReturnType<typeof rootStartup>
