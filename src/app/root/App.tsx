import { lazy, Suspense, useEffect, useLayoutEffect, useState } from 'react'

import { welcomeBack } from '#/features/account'
import { launchPush, showPopups } from '#/features/notifications'
import { useLocale } from '#/l10n'
import {
  Boundary,
  navigationInfoProvider,
  OverlayHost,
  showPages,
  StandInsContext,
  type Navigation,
} from '#/navigation'
import type { UpdateInfo } from '#/settings'
import { NoticeHost } from '#/ui/notices/layers'

import { Portal } from '../frame/Portal'
import { standIns } from '../frame/stand-ins'
import { appInitializationProvider } from './app-initialization'
import { ForceUpdateOverlay } from './ForceUpdateOverlay'
import { rootStartup, type StartupPhase } from './root-startup'
import { InitializationErrorScreen, NetworkErrorScreen } from './RetryScreens'
import { ResponsiveSplash } from './ResponsiveSplash'
import { startupChecks } from './startup-checks'
import { UpdateNotice } from './UpdateNotice'
import { useConfirmedStart } from './use-confirmed-start'

/** The start behind the splash, and how it can be tried again. */
function useStartup() {
  const [phase, show] = useState<StartupPhase>({ isReady: false })
  const [startup] = useState(() => rootStartup(startupChecks, show))
  // Before the splash is painted, which takes a while.
  useLayoutEffect(() => {
    startup.start()
    return startup.stop
  }, [startup])
  return { ...phase, ...startup }
}

const BanScreen = lazy(async () => ({ default: (await import('#/features/account/device/BanScreen')).BanScreen }))

/** The application itself. Only here links have somewhere to lead. */
function MainScreen({ updateInfo, navigation }: { updateInfo: UpdateInfo | null; navigation: Navigation }) {
  useEffect(showPages, [])
  useEffect(() => {
    launchPush()
    void welcomeBack().then(showPopups)
  }, [])
  return (
    <>
      <Portal navigation={navigation} />
      <OverlayHost />
      {updateInfo?.status === 'updateRecommended' && <UpdateNotice updateInfo={updateInfo} />}
    </>
  )
}

function Home() {
  const { isReady, failed, isRetrying = false, retry, retryConnection } = useStartup()
  const { hasNetwork, isBanned, updateInfo } = appInitializationProvider()
  // Watched from the splash on: the first page sets its bars before a frame drawn with it would hear of that.
  const navigation = navigationInfoProvider()
  useConfirmedStart(isReady || failed !== undefined)
  if (failed) return <InitializationErrorScreen onRetry={failed === 'connection' ? retryConnection : retry} />
  if (!isReady) return <ResponsiveSplash />
  if (!hasNetwork) return <NetworkErrorScreen onRetry={retryConnection} isRetrying={isRetrying} />
  if (isBanned) return <BanScreen />
  if (updateInfo?.status === 'updateRequired') return <ForceUpdateOverlay updateInfo={updateInfo} />
  return <MainScreen updateInfo={updateInfo} navigation={navigation} />
}

/** What breaks outside of the pages takes them with it; most of it a new start mends. */
const BrokenApplication = () => <InitializationErrorScreen onRetry={() => location.reload()} />

/** Everything on screen. A change of the language builds it anew. */
export function App() {
  const locale = useLocale()
  useEffect(() => {
    document.documentElement.lang = locale.replace('_', '-')
  }, [locale])
  return (
    <StandInsContext value={standIns}>
      <Boundary Failed={BrokenApplication}>
        <Suspense fallback={<ResponsiveSplash />}>
          <Home />
        </Suspense>
      </Boundary>
      <NoticeHost />
    </StandInsContext>
  )
}
