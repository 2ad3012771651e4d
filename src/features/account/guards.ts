import { queryClient } from '#/backend'
import { fetchFreshOr } from '#/backend/query-cache'
import { texts } from '#/l10n'
import { agreementTermsPage, pushSignUpPage, show, signUpScreen } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'

import { logout } from './logout'
import { isLoggedIn, userInfoProvider } from './user-info'

/** Asks the user to sign in, and opens the sign-in screen if they agree. */
export async function showRequireLoginDialog(): Promise<void> {
  if (await showSimpleDialog({ content: texts().loginRequired, cancel: true })) await show(signUpScreen())
}

/** Opens the terms and the privacy policy, which every user accepts once. */
export async function askForAgreement(): Promise<void> {
  pushSignUpPage(agreementTermsPage())
  await show(signUpScreen())
}

export async function showWithdrawnDialog(): Promise<void> {
  await showSimpleDialog({ content: texts().withdrawnMember })
  // A withdrawn user is signed out however the dialog was closed.
  await logout()
}

/** Resolves to true if the user has withdrawn: shows a dialog, and the caller must stop. */
export async function guardWithdrawnUser(): Promise<boolean> {
  const provider = userInfoProvider()
  // Cached data is enough if the request fails, because the server checks the account too.
  const profile = await fetchFreshOr(provider, queryClient.getQueryData(provider.queryKey))
  if (!profile?.deletedAt) return false
  void showWithdrawnDialog()
  return true
}

/**
 * Resolves to whether the user may go on. Opens the sign-in dialog if nobody is signed in. Does not wait for the profile,
 * because each write checks it again.
 */
export async function requireMember(): Promise<boolean> {
  if (!isLoggedIn()) {
    await showRequireLoginDialog()
    return false
  }
  const cached = queryClient.getQueryData(userInfoProvider().queryKey)
  return !cached?.deletedAt || !(await guardWithdrawnUser())
}
