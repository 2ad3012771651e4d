import { logEvent } from '#/analytics/events'
import { later } from '#/core/later'
import { navigationInfoProvider, overlaysProvider, topScreen } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'

/** From now on the reports count which screens people see, and measure what each waits for. */
export function reportScreenViews(): void {
  let last: string | undefined
  const tell = () => {
    const screen = topScreen()?.kind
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
