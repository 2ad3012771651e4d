import { navigationInfoProvider } from './navigation-info'
import { fillsScreen, overlaysProvider, type OverlayEntry } from './overlays'
import type { PageEntry } from './page'

/** Returns the visible page or full-screen overlay. Dialogs and sheets do not count. */
export function topScreen(): PageEntry | OverlayEntry | undefined {
  const { voteNavigationStack, drawerNavigationStack } = navigationInfoProvider.getState()
  const fullScreen = overlaysProvider.getState().entries.findLast(fillsScreen)
  if (fullScreen?.shape === 'page') return fullScreen
  return (fullScreen ? drawerNavigationStack : voteNavigationStack).at(-1)
}
