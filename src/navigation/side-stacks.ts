import { onUserChange } from '#/backend/session'

import { navigationInfoProvider } from './navigation-info'
import { isSamePage, type PageEntry } from './page'
import { loginPage, myPage } from './page-table'

// The page stacks of the drawer and of the sign-up.

const { getState, setState } = navigationInfoProvider

type SideStack = 'drawerNavigationStack' | 'signUpNavigationStack'

function pushOn(stack: SideStack, page: PageEntry): void {
  if (isSamePage(getState()[stack].at(-1), page)) return
  setState((state) => ({ [stack]: [...state[stack], page] }))
}

/** Returns false if only the first page is left, which stays. */
function popFrom(stack: SideStack): boolean {
  const pages = getState()[stack]
  if (pages.length < 2) return false
  setState({ [stack]: pages.slice(0, -1) })
  return true
}

export const pushDrawerPage = (page: PageEntry) => pushOn('drawerNavigationStack', page)
export const popDrawerPage = () => popFrom('drawerNavigationStack')

// The pages of the drawer show data of the signed-in user.
onUserChange(() => setState({ drawerNavigationStack: [myPage()] }))

export const pushSignUpPage = (page: PageEntry) => pushOn('signUpNavigationStack', page)
export const popSignUpPage = () => popFrom('signUpNavigationStack')
export const resetSignUpNavigationStack = () => setState({ signUpNavigationStack: [loginPage()] })
