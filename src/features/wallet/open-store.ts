import {
  closeOverlays,
  navigationInfoProvider,
  push,
  setBottomNavigationIndex,
  setPortal,
  storePage,
  storeTabOf,
} from '#/navigation'

/** Closes all overlays and opens the store tab of the portal. If it has none, opens that of the portal "vote". */
export function openStore(portal = navigationInfoProvider.getState().portalType): void {
  closeOverlays()
  const target = storeTabOf(portal) < 0 ? 'vote' : portal
  if (target !== navigationInfoProvider.getState().portalType) setPortal(target)
  setBottomNavigationIndex(storeTabOf(target))
}

/** Opens the store above the current page, so that the user can go back to it after buying candy. */
export const openStoreOverPage = (): void => push(storePage())
