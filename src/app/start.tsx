import { QueryClientProvider } from '@tanstack/react-query'
import { createRoot } from 'react-dom/client'

import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'
import { setLanguage } from '#/l10n'
import { homePage, interfaceLifeProvider, listenToBack } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { appSettingProvider, loadSettings } from '#/settings'
import '#/ui/theme.css'

import { App } from './root/App'
import { ensureSdkReadiness } from './startup/services'
import { runStartupStage } from './startup/stage'

function report(error: unknown): void {
  logger.error('Nothing caught this error', error)
  void errorReporter.captureException(error)
}

/** What nobody else catches is logged and reported, whether it was thrown or a promise that failed. */
function catchEverything(): void {
  window.addEventListener('error', ({ error, message }) => report(error ?? message))
  window.addEventListener('unhandledrejection', ({ reason }) => report(reason))
}

/** The interface speaks the language of the settings, from the first text on. */
async function speak(): Promise<void> {
  await loadSettings()
  await setLanguage(appSettingProvider.getState().language)
  appSettingProvider.subscribe(({ language }, before) => {
    if (language !== before.language) void setLanguage(language)
  })
}

function Root() {
  const life = interfaceLifeProvider((state) => state.life)
  return (
    <QueryClientProvider client={queryClient}>
      <App key={life} />
    </QueryClientProvider>
  )
}

/** The way from a blank page to the splash of the application; the rest of the start goes on behind it. */
export async function startApplication(): Promise<void> {
  void homePage.preload()
  await runStartupStage('basics', catchEverything)
  await runStartupStage('environment', speak)
  await runStartupStage('sentry', () => errorReporter.start())
  listenToBack()
  createRoot(document.getElementById('root')!, { onCaughtError: report }).render(<Root />)
  await ensureSdkReadiness().catch((error: unknown) => logger.error('The services did not start', error))
}
