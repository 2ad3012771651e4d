import { navigationInfoProvider, screenInfoMap, setBottomNavigationIndex } from '#/navigation'

/** The last tab of a portal is its store. */
export function openStore(): void {
  const { portalType } = navigationInfoProvider.getState()
  setBottomNavigationIndex(screenInfoMap[portalType].bottomNavigationItems.length - 1)
}
