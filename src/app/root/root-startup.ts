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
  /** What the person can try again after a failure. */
  readonly failed?: 'startup' | 'connection'
  /** Neither the network nor the backend is the cause of the failure: this code is. */
  readonly isBroken?: boolean
  /** The connection is being checked again. */
  readonly isRetrying?: boolean
}

/** In milliseconds. Whoever has to wait longer for a page sees its outline, and one that cannot be had says so itself. */
const TIMEOUT = 1_000

/** The splash gives way to a whole screen: to what a link names that has led here, or else to the home. */
async function loadScreenInFront(): Promise<void> {
  openLinkInHash()
  const screen = topScreen()
  const content = screen?.kind === homePage.kind && waitForHome()
  await Promise.race([Promise.allSettled([screen?.component(), content]), pause(TIMEOUT)])
  // A link may have come meanwhile.
  if (topScreen() !== screen) await loadScreenInFront()
}

/**
 * What is left to do behind the splash, once for each life of the interface. After `stop` nothing is shown any more,
 * whatever is still running.
 */
export function rootStartup(operations: ConnectionCheckOperations) {
  const phase = create<StartupPhase>(() => ({ isReady: false }))
  const stage = retryableStages()
  let isAlive = true
  let isReady = false
  let starting: Promise<void> | undefined
  const showIfAlive = (shown: StartupPhase) => isAlive && phase.setState(shown, true)
  const check = connectionChecks(operations, (result) => isAlive && appInitializationProvider.setState(result))

  const stages: readonly (readonly [string, () => unknown])[] = [
    ['quorvi-purchase-reconciliation-launch', launchPurchases],
    ['quorvi-system-ui', () => void prepareSystemBars()],
    ['app-required-mobile-checks', () => isMobile() && check()],
    ['app-restored-session-refresh', () => void (isLoggedIn() && refreshUserInfo())],
    ['first-page', loadScreenInFront],
  ]

  async function attempt(services: Promise<void>): Promise<void> {
    try {
      await services
      void startHomePrefetch()
      for (const [name, body] of stages) {
        if (!isAlive) return
        await stage(name, body)
      }
      isReady = true
      showIfAlive({ isReady })
    } catch (error) {
      logger.error('The application did not start', error)
      const isBroken = !(error instanceof BackendError || error instanceof TimeoutError)
      showIfAlive({ isReady, failed: 'startup', isBroken })
    }
  }

  async function retryConnection(): Promise<void> {
    showIfAlive({ isReady, isRetrying: true })
    // What still waits for an answer over the old connection is asked for anew.
    await queryClient.cancelQueries()
    try {
      await check()
      showIfAlive({ isReady })
    } catch (error) {
      logger.error('The connection could not be checked', error)
      showIfAlive({ isReady, failed: 'connection' })
    }
  }

  return {
    phase,
    /** Once in a life, whatever becomes of it; over when there is something to show. */
    start: () => (starting ??= attempt(currentSdkReadiness())),
    retry: () => {
      showIfAlive({ isReady })
      void attempt(ensureSdkReadiness())
    },
    retryConnection: () => void retryConnection(),
    stop: () => {
      isAlive = false
    },
  }
}

export type RootStartup = ReturnType<typeof rootStartup>
