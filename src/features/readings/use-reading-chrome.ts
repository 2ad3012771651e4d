import { usePageChrome } from '#/navigation'

/** The bars over every page of the readings: the portal's, and a title with the way back. */
export const useReadingChrome = (pageTitle: string): void =>
  usePageChrome({
    showBottomNavigation: false,
    showPortal: true,
    showTopMenu: true,
    topRightMenu: 'none',
    showMyPoint: false,
    pageTitle,
  })
