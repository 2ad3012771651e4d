import { useLayoutEffect } from 'react'

import { navigationInfoProvider, resetSignUpNavigationStack, TopPage } from '#/navigation'

import { isLoggedIn } from '../user-info'

/** Signing in, and for a new person the two texts to accept. What was not finished is there again next time. */
export function SignUpScreen() {
  const pages = navigationInfoProvider((state) => state.signUpNavigationStack)
  useLayoutEffect(() => {
    // The texts are for somebody who is signed in.
    if (!isLoggedIn()) resetSignUpNavigationStack()
  }, [])
  return <TopPage pages={pages} />
}
