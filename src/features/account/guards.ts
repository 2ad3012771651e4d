import { queryClient } from '#/backend'
import { fetchFreshOr } from '#/backend/query-cache'
import { texts } from '#/l10n'
import { agreementTermsPage, pushSignUpPage, show, signUpScreen } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'

import { logout } from './logout'
import { isLoggedIn, userInfoProvider } from './user-info'

/** For a tap that needs an account: asks the person to sign in, and takes them there. */
export async function showRequireLoginDialog(): Promise<void> {
  if (await showSimpleDialog({ content: texts().loginRequired, cancel: true })) await show(signUpScreen())
}

/** The two texts that everybody accepts once. */
export async function askForAgreement(): Promise<void> {
  pushSignUpPage(agreementTermsPage())
  await show(signUpScreen())
}

export async function showWithdrawnDialog(): Promise<void> {
  await showSimpleDialog({ content: texts().withdrawnMember })
  // However it was closed: a person who has withdrawn does not stay signed in.
  await logout()
}

/** True when the action must stop, because the person has withdrawn; they have been told so then. */
export async function guardWithdrawnUser(): Promise<boolean> {
  const provider = userInfoProvider()
  // The server looks at the account as well.
  const profile = await fetchFreshOr(provider, queryClient.getQueryData(provider.queryKey))
  if (!profile?.deletedAt) return false
  void showWithdrawnDialog()
  return true
}

/**
 * Whether a tap may open what is for members; whoever is nobody here, or no longer, is told so. Nobody waits for their
 * profile: it is asked for anew when something is sent.
 */
export async function requireMember(): Promise<boolean> {
  if (!isLoggedIn()) {
    await showRequireLoginDialog()
    return false
  }
  const known = queryClient.getQueryData(userInfoProvider().queryKey)
  return !known?.deletedAt || !(await guardWithdrawnUser())
}
