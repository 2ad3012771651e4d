import { closeOverlays, signUpScreen } from '#/navigation'

import { askForAgreement, showWithdrawnDialog } from '../guards'
import type { SignedIn } from './sign-in'

/** Leads whoever has signed in back to where they were, unless something is left to do. */
export function goOn(person: SignedIn): void {
  if (person === 'hasWithdrawn') void showWithdrawnDialog()
  // Also whoever went back meanwhile: they are signed in all the same.
  if (person === 'hasToAgree') void askForAgreement()
  if (person === 'welcome') closeOverlays(signUpScreen.kind)
}
