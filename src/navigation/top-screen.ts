import { navigationInfoProvider } from './navigation-info'
import { fillsScreen, overlaysProvider, type OverlayEntry } from './overlays'
import type { PageEntry } from './page'

/** What fills the screen; dialogs and sheets leave it as it is. */
export function topScreen(): PageEntry | OverlayEntry | undefined {
  const { voteNavigationStack, drawerNavigationStack } = navigationInfoProvider.getState()
  const over = overlaysProvider.getState().entries.findLast(fillsScreen)
  if (over?.shape === 'page') return over
  return (over ? drawerNavigationStack : voteNavigationStack).at(-1)
}
