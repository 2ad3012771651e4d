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
  logger.error('Something broke', error)
  void errorReporter.captureException(error)
}

/** What nobody else catches is logged and reported, whether it was thrown or a promise that failed. */
function catchEverything(): void {
  window.addEventListener('error', ({ error, message }) => report(error ?? message))
  window.addEventListener('unhandledrejection', ({ reason }) => report(reason))
}

/** Reads what this build and this person have set. */
async function prepare(): Promise<void> {
  loadEnvironment()
  applyTheme()
  showFocusRingsForKeyboard()
  preventInputZoom()
  ignoreStrayTaps()
  await loadSettings()
}

/** The interface speaks the person's language from the first text on. */
async function speak(): Promise<void> {
  const { language } = appSettingProvider.getState()
  loadFont(language).catch((error: unknown) => logger.warning('The typeface is not whole', error))
  await setLanguage(language)
}

/** Every report says what the person was looking at. */
function startErrorReports(): void {
  errorReporter.start()
  const tell = ({ currentScreen }: Navigation) => errorReporter.setTag('current_screen', currentScreen)
  tell(navigationInfoProvider.getState())
  navigationInfoProvider.subscribe(tell)
}

/** Before there are settings and texts, a button on the splash is all that can be shown. */
function offerReload(): void {
  const button = document.createElement('button')
  button.textContent = '재시도 · Retry'
  button.addEventListener('click', () => location.reload())
  document.querySelector('.splash')?.append(button)
}

/** The first life of the interface has begun before there was anything to draw. */
function Root({ begun }: { begun: RootStartup }) {
  const life = remountKeyProvider((state) => state.remountKey)
  const startup = useMemo(() => (life === 1 ? begun : rootStartup(startupChecks)), [life, begun])
  return <App key={life} startup={startup} />
}

const render = (interfaceRoot: ReactNode) =>
  createRoot(document.getElementById('root')!, { onCaughtError: report }).render(
    <QueryClientProvider client={queryClient}>{interfaceRoot}</QueryClientProvider>,
  )

/** For developers: "?kit" in the address shows every control in place of the application. */
async function showKit(): Promise<void> {
  const { KitGallery } = await import('#/ui/gallery/KitGallery')
  render(<KitGallery />)
}

/** Until the start has something to show, the page's own splash does: drawing it again would keep a cheap phone busy. */
const TIMEOUT = 1_000

/** The way from a blank page to the application. What needs the network is on its way before the texts come. */
export async function startApplication(): Promise<void> {
  const startup = rootStartup(startupChecks)
  let started: Promise<void>
  // On their way while the start goes on; who needs them says so when they fail.
  void homePage.preload()
  if (isMobile()) device().catch(() => undefined)
  try {
    await runStartupStage('basics', catchEverything)
    await runStartupStage('environment', prepare)
    await runStartupStage('sentry', startErrorReports)
    started = startup.start()
    await runStartupStage('language', speak)
  } catch (error) {
    report(error)
    return offerReload()
  }
  listenToBack()
  if (import.meta.env.VITE_ENVIRONMENT === 'local' && devOption('kit') !== null) return showKit()
  await Promise.race([started, pause(TIMEOUT)])
  // Drawn at once, the frame hears of the bars that its first page sets before anybody sees it with others.
  flushSync(() => render(<Root begun={startup} />))
}
