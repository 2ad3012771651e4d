import { useLayoutEffect } from 'react'

import { useUserId } from '#/backend/session'
import { navigationInfoProvider, resetSignUpNavigationStack, useLastLoaded } from '#/navigation'
import { TopPage } from '#/navigation/TopPage'

/** Signing in, and for a new person the two texts to accept. What was not finished is there again next time. */
export function SignUpScreen() {
  const pages = navigationInfoProvider((state) => state.signUpNavigationStack)
  const isSignedIn = useUserId() !== null
  const isBeyondSignIn = pages.length > 1
  useLayoutEffect(() => {
    // The texts are for somebody who is signed in.
    if (!isSignedIn && isBeyondSignIn) resetSignUpNavigationStack()
  }, [isSignedIn, isBeyondSignIn])
  const latest = pages.at(-1)!
  const page = useLastLoaded(latest, latest.component)
  return <TopPage page={page} isLeft={page !== latest} />
}
