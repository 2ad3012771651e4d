import { lazy, Suspense, useEffect, useLayoutEffect } from 'react'

import { logger } from '#/core/logger'
import { welcomeBack } from '#/features/account'
import { launchPush, showPopups } from '#/features/notifications'
import { useLocale } from '#/l10n'
import { Boundary, OverlayHost, showPages, StandInsContext } from '#/navigation'
import type { UpdateInfo } from '#/settings'
import { NoticeHost } from '#/ui/notices/layers'
import { loadRareLetters } from '#/ui/theme'

import { Portal } from '../frame/Portal'
import { standIns } from '../frame/stand-ins'
import { appInitializationProvider } from './app-initialization'
import type { RootStartup } from './root-startup'
import { InitializationErrorScreen, NetworkErrorScreen } from './RetryScreens'
import { ResponsiveSplash } from './ResponsiveSplash'
import { useConfirmedStart } from './use-confirmed-start'

// What hardly anybody sees weighs on no start.
const BanScreen = lazy(async () => ({ default: (await import('#/features/account/device/BanScreen')).BanScreen }))
const ForceUpdateOverlay = lazy(async () => ({ default: (await import('./ForceUpdateOverlay')).ForceUpdateOverlay }))

/** The application itself. */
function MainScreen({ updateInfo }: { updateInfo: UpdateInfo | null }) {
  useEffect(showPages, [])
  useEffect(() => {
    launchPush()
    void welcomeBack().then(showPopups)
  }, [])
  useEffect(() => {
    if (updateInfo?.status !== 'updateRecommended') return
    import('./UpdateNotice')
      .then(({ showUpdateNotice }) => showUpdateNotice(updateInfo))
      .catch((error: unknown) => logger.warning('Nobody hears of the new version', error))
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
  const phase = startup.phase()
  const { isReady, failed, isRetrying = false } = phase
  // Before the splash is painted, which takes a while.
  useLayoutEffect(() => {
    void startup.start()
    return startup.stop
  }, [startup])
  const { hasNetwork, isBanned, updateInfo } = appInitializationProvider()
  const hasScreen = isReady || failed !== undefined
  useConfirmedStart(phase)
  useEffect(() => {
    if (hasScreen) loadRareLetters().catch((error: unknown) => logger.warning('The typeface is not whole', error))
  }, [hasScreen])
  if (failed) return <InitializationErrorScreen onRetry={failed === 'connection' ? retryConnection : retry} />
  if (!isReady) return <ResponsiveSplash />
  if (!hasNetwork) return <NetworkErrorScreen onRetry={retryConnection} isRetrying={isRetrying} />
  if (isBanned) return <BanScreen />
  if (updateInfo?.status === 'updateRequired') return <ForceUpdateOverlay updateInfo={updateInfo} />
  return <MainScreen updateInfo={updateInfo} />
}

/** What breaks outside of the pages takes them with it; most of it a new start mends. */
const BrokenApplication = () => <InitializationErrorScreen onRetry={() => location.reload()} />

/** Everything on screen. A change of the language builds it anew. */
export function App({ startup }: { startup: RootStartup }) {
  const locale = useLocale()
  useEffect(() => {
    document.documentElement.lang = locale.replace('_', '-')
  }, [locale])
  return (
    <StandInsContext value={standIns}>
      <Boundary Failed={BrokenApplication}>
        <Suspense fallback={<ResponsiveSplash />}>
          <Home startup={startup} />
        </Suspense>
      </Boundary>
      <NoticeHost />
    </StandInsContext>
  )
}
