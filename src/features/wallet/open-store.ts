import {
  closeOverlays,
  navigationInfoProvider,
  push,
  setBottomNavigationIndex,
  setPortal,
  storePage,
  storeTabOf,
} from '#/navigation'

/**
 * Opens the store's tab in front of whatever lies over the pages, in the present portal or in the one that is named; one
 * without a store gives way to the votes.
 */
export function openStore(portal = navigationInfoProvider.getState().portalType): void {
  closeOverlays()
  const place = storeTabOf(portal) < 0 ? 'vote' : portal
  if (place !== navigationInfoProvider.getState().portalType) setPortal(place)
  setBottomNavigationIndex(storeTabOf(place))
}

/** Lays the store over the present page: whoever buys candy for something there finds it again on the way back. */
export const openStoreOverPage = (): void => push(storePage())
