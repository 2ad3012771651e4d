import { logEvent } from '#/analytics/events'
import { later } from '#/core/later'
import { navigationInfoProvider, overlaysProvider, topScreen } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'

/** Reports each opened screen to analytics, and its loading time to the error reporter. */
export function reportScreenViews(): void {
  let last: string | undefined
  const report = () => {
    const screen = topScreen()?.kind
    if (!screen || screen === last) return
    // The first screen was shown before the measurement could start.
    if (last) errorReporter.showScreen(screen)
    last = screen
    later(() => logEvent('screen_view', { screen_name: screen }))
  }
  navigationInfoProvider.subscribe(report)
  overlaysProvider.subscribe(report)
  report()
}
