import { closeOverlays, signUpScreen } from '#/navigation'

import { askForAgreement, showWithdrawnDialog } from '../guards'
import type { SignInResult } from './sign-in'

/** Leads whoever has signed in back to where they were, unless something is left to do. */
export function continueAfterSignIn(person: SignInResult): void {
  if (person === 'hasWithdrawn') void showWithdrawnDialog()
  // Also whoever went back meanwhile: they are signed in all the same.
  if (person === 'hasToAgree') void askForAgreement()
  if (person === 'welcome') closeOverlays(signUpScreen.kind)
}
