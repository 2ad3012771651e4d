import { QueryClientProvider } from '@tanstack/react-query'
import { useMemo, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'

import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { setLanguage } from '#/l10n'
import {
  homePage,
  remountKeyProvider,
  ignoreStrayTaps,
  listenToBack,
  navigationInfoProvider,
  type Navigation,
} from '#/navigation'
import { device } from '#/platform/device'
import { loadEnvironment } from '#/platform/environment'
import { errorReporter } from '#/platform/error-reporter'
import { isMobile, devOption } from '#/platform/runtime'
import { appSettingProvider, loadSettings } from '#/settings'
import '#/ui/theme.css'
import { showFocusRingsForKeyboard } from '#/ui/focus-rings'
import { preventInputZoom } from '#/ui/prevent-input-zoom'
import { applyTheme, loadFont } from '#/ui/theme'

import { App } from './root/App'
import { rootStartup, type RootStartup } from './root/root-startup'
import { startupChecks } from './root/startup-checks'
import { runStartupStage } from './startup/stage'

function report(error: unknown): void {
  logger.error('Unhandled error', error)
  void errorReporter.captureException(error)
}

/** Logs and reports unhandled exceptions and rejections. */
function catchEverything(): void {
  window.addEventListener('error', ({ error, message }) => report(error ?? message))
  window.addEventListener('unhandledrejection', ({ reason }) => report(reason))
}

/** Loads the configuration of the build and the user's settings. */
async function prepare(): Promise<void> {
  loadEnvironment()
  applyTheme()
  showFocusRingsForKeyboard()
  preventInputZoom()
  ignoreStrayTaps()
  await loadSettings()
}

/** Must end before the first render, which needs the texts. */
async function loadLanguage(): Promise<void> {
  const { language } = appSettingProvider.getState()
  loadFont(language).catch((error: unknown) => logger.warning('Loading the font failed', error))
  await setLanguage(language)
}

/** Adds the current screen to every error report. */
function startErrorReports(): void {
  errorReporter.start()
  const tagScreen = ({ currentScreen }: Navigation) => errorReporter.setTag('current_screen', currentScreen)
  tagScreen(navigationInfoProvider.getState())
  navigationInfoProvider.subscribe(tagScreen)
}

/** Adds a button to the splash, because without settings and texts the app cannot render an error screen. */
function offerReload(error: unknown): void {
  const button = document.createElement('button')
  // Browsers throw this error if the user has blocked cookies, and with them `localStorage`.
  const isStorageBlocked = error instanceof DOMException && error.name === 'SecurityError'
  button.textContent = isStorageBlocked ? '쿠키를 허용하고 재시도\nAllow cookies and retry' : '재시도 · Retry'
  button.addEventListener('click', () => location.reload())
  document.querySelector('.splash')?.append(button)
}

/** The first start begins before the first render. Each remount begins a new one. */
function Root({ firstStartup }: { firstStartup: RootStartup }) {
  const remountKey = remountKeyProvider((state) => state.remountKey)
  const startup = useMemo(
    () => (remountKey === 1 ? firstStartup : rootStartup(startupChecks)),
    [remountKey, firstStartup],
  )
  return <App key={remountKey} startup={startup} />
}

const render = (interfaceRoot: ReactNode) =>
  createRoot(document.getElementById('root')!, { onCaughtError: report }).render(
    <QueryClientProvider client={queryClient}>{interfaceRoot}</QueryClientProvider>,
  )

/** For developers: "?kit" in the URL shows all UI components instead of the app. */
async function showKit(): Promise<void> {
  const { KitGallery } = await import('#/ui/gallery/KitGallery')
  render(<KitGallery />)
}

/** In milliseconds. Until then the splash of index.html stays, because rendering it again would slow down a low-end phone. */
const TIMEOUT = 1_000

/** Starts the app. The first requests are sent before the texts are loaded, so that both happen at the same time. */
export async function startApplication(): Promise<void> {
  const startup = rootStartup(startupChecks)
  let started: Promise<void>
  // Preloaded in parallel with the start. If that fails, the code that needs them shows the error.
  void homePage.preload()
  try {
    if (isMobile()) device().catch(() => undefined)
    await runStartupStage('basics', catchEverything)
    await runStartupStage('environment', prepare)
    await runStartupStage('sentry', startErrorReports)
    started = startup.start()
    await runStartupStage('language', loadLanguage)
  } catch (error) {
    report(error)
    return offerReload(error)
  }
  listenToBack()
  if (import.meta.env.VITE_ENVIRONMENT === 'local' && devOption('kit') !== null) return showKit()
  await Promise.race([started, pause(TIMEOUT)])
  // Synchronously, so that the first frame on screen already has the bars of its page.
  flushSync(() => render(<Root firstStartup={startup} />))
}
