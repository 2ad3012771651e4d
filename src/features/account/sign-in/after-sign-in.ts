import { closeOverlays, signUpScreen } from '#/navigation'

import { askForAgreement, showWithdrawnDialog } from '../guards'
import type { SignInResult } from './sign-in'

/** Closes the sign-in screen, unless the user has withdrawn or has to accept the terms. */
export function continueAfterSignIn(result: SignInResult): void {
  if (result === 'hasWithdrawn') void showWithdrawnDialog()
  // Opens the terms again if the user has closed the screen since: they are signed in all the same.
  if (result === 'hasToAgree') void askForAgreement()
  if (result === 'welcome') closeOverlays(signUpScreen.kind)
}
