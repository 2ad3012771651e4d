import { logEvent } from '#/analytics/events'
import { later } from '#/core/later'
import { fillsScreen, navigationInfoProvider, overlaysProvider } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'

/** What fills the screen; dialogs and sheets leave it as it is. */
function screenInFront(): string | undefined {
  const { voteNavigationStack, drawerNavigationStack } = navigationInfoProvider.getState()
  const over = overlaysProvider.getState().entries.findLast(fillsScreen)
  if (over?.shape === 'page') return over.kind
  return (over ? drawerNavigationStack : voteNavigationStack).at(-1)?.kind
}

/** From now on the reports count which screens people see, and measure what each waits for. */
export function reportScreenViews(): void {
  let last: string | undefined
  const tell = () => {
    const screen = screenInFront()
    if (!screen || screen === last) return
    // The first one has been there before anybody could measure it.
    if (last) errorReporter.showScreen(screen)
    last = screen
    later(() => logEvent('screen_view', { screen_name: screen }))
  }
  navigationInfoProvider.subscribe(tell)
  overlaysProvider.subscribe(tell)
  tell()
}
