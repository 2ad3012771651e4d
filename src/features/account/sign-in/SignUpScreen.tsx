import { useLayoutEffect } from 'react'

import { useUserId } from '#/backend/session'
import { navigationInfoProvider, resetSignUpNavigationStack, useLastLoaded } from '#/navigation'
import { TopPage } from '#/navigation/TopPage'

/** Sign-in, then terms and privacy policy for a new user. An unfinished sign-up continues at the same page. */
export function SignUpScreen() {
  const pages = navigationInfoProvider((state) => state.signUpNavigationStack)
  const isSignedIn = useUserId() !== null
  const isBeyondSignIn = pages.length > 1
  useLayoutEffect(() => {
    // Only a signed-in user can accept the terms.
    if (!isSignedIn && isBeyondSignIn) resetSignUpNavigationStack()
  }, [isSignedIn, isBeyondSignIn])
  const latest = pages.at(-1)!
  const page = useLastLoaded(latest, latest.component)
  return <TopPage page={page} isLeft={page !== latest} />
}
