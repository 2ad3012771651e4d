/*
 * Renders the application according to how far its start has come. App supplies the loading and
 * error fallbacks and sets the document language; inside them Home runs the startup object and
 * picks one screen from two stores, the startup phase and the result of the connection checks.
 * MainScreen mounts only after every gate in Home has let it through, so push, the account check
 * and the popups wait until the app may really be used.
 */
import { lazy, Suspense, useEffect, useLayoutEffect } from 'react'

import { logger } from '#/core/logger'
import { checkAccountStatus } from '#/features/account'
import { launchPush, showPopups } from '#/features/notifications'
import { useLocale } from '#/l10n'
import { ErrorBoundary, OverlayHost, enableBack, FallbacksContext } from '#/navigation'
import type { UpdateInfo } from '#/settings'
import { TopLayerHost } from '#/ui/feedback/top-layer'
import { loadRareGlyphs } from '#/ui/theme'

import { fallbacks } from '../frame/fallbacks'
import { Portal } from '../frame/Portal'
import { appInitializationProvider } from './app-initialization'
import { ResponsiveSplash } from './ResponsiveSplash'
import { InitializationErrorScreen, NetworkErrorScreen } from './RetryScreens'
import type { RootStartup } from './root-startup'
import { useConfirmPatch } from './use-confirm-patch'

// Rarely shown, so they are not in the initial bundle.
const BanScreen = lazy(async () => ({ default: (await import('#/features/account/device/BanScreen')).BanScreen }))
/**
 * React.lazy expects a default export, hence the remapping of the named one. While the import
 * runs, the Suspense in App shows the splash; if it fails, the error is thrown during rendering
 * and reaches the ErrorBoundary there.
 */
const ForceUpdateOverlay = lazy(async () => ({ default: (await import('./ForceUpdateOverlay')).ForceUpdateOverlay }))

function MainScreen({ updateInfo }: { updateInfo: UpdateInfo | null }) {
  useEffect(enableBack, [])
  useEffect(() => {
    launchPush()
    // The popups wait for the account check, whereas launchPush above is not awaited.
    void checkAccountStatus().then(showPopups)
  }, [])
  useEffect(() => {
    if (updateInfo?.status !== 'updateRecommended') return
    // The catch covers both a failed import and an error in showUpdateNotice, so the optional
    // notice cannot disturb the running app.
    import('./UpdateNotice')
      .then(({ showUpdateNotice }) => showUpdateNotice(updateInfo))
      .catch((error: unknown) => logger.warning('Showing the update notice failed', error))
  }, [updateInfo])
  return (
    <>
      <Portal />
      <OverlayHost />
    </>
  )
}

function Home({ startup }: { startup: RootStartup }) {
  const { retry, retryConnection } = startup
  // The phase is a zustand store called as a hook without a selector, so Home renders again at
  // each change of phase.
  const phase = startup.phase()
  const { isReady, failed, isRetrying = false } = phase
  // A layout effect, because painting the splash first would delay the start.
  useLayoutEffect(() => {
    void startup.start()
    return startup.stop
  }, [startup])
  const { hasNetwork, isBanned, updateInfo } = appInitializationProvider()
  // True for a failed start as well: { isReady: false, failed: 'startup' } gives true. A retry of
  // the start clears the failure, so the value can go back to false and the effect below can run
  // more than once.
  const hasScreen = isReady || failed !== undefined
  useConfirmPatch(phase)
  useEffect(() => {
    if (hasScreen) loadRareGlyphs().catch((error: unknown) => logger.warning('Loading the rare glyphs failed', error))
  }, [hasScreen])
  // The failure is tested before isReady, because a failed connection retry after the start leaves
  // { isReady: true, failed: 'connection' }, which would otherwise fall through to the screens
  // below.
  if (failed) return <InitializationErrorScreen onRetry={failed === 'connection' ? retryConnection : retry} />
  if (!isReady) return <ResponsiveSplash />
  if (!hasNetwork) return <NetworkErrorScreen onRetry={retryConnection} isRetrying={isRetrying} />
  if (isBanned) return <BanScreen />
  if (updateInfo?.status === 'updateRequired') return <ForceUpdateOverlay updateInfo={updateInfo} />
  return <MainScreen updateInfo={updateInfo} />
}

/** For an error outside of the pages. Most of these errors are gone after a reload. */
const BrokenApplication = () => <InitializationErrorScreen onRetry={() => location.reload()} />

/** The root component. */
export function App({ startup }: { startup: RootStartup }) {
  const locale = useLocale()
  useEffect(() => {
    // HTML expects language tags with a hyphen, so a locale such as pt_BR becomes pt-BR.
    document.documentElement.lang = locale.replace('_', '-')
  }, [locale])
  // TopLayerHost stands outside the ErrorBoundary and therefore stays mounted when
  // BrokenApplication replaces Home.
  return (
    <FallbacksContext value={fallbacks}>
      <ErrorBoundary Failed={BrokenApplication}>
        <Suspense fallback={<ResponsiveSplash />}>
          <Home startup={startup} />
        </Suspense>
      </ErrorBoundary>
      <TopLayerHost />
    </FallbacksContext>
  )
}
