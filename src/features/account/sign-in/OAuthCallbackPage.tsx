import { useMutation } from '@tanstack/react-query'
import { useEffect } from 'react'

import { useTexts } from '#/l10n'
import { show, signUpScreen, useOverlay } from '#/navigation'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { isLoggedIn } from '../user-info'
import { continueAfterSignIn } from './after-sign-in'
import { finishBrowserSignIn, type OAuthCallback } from './sign-in'
import { showSignInFailure } from './sign-in-failure'

/** Reopens the sign-in screen, because the app may have been killed while the browser was open. */
async function showFailure(error: Error): Promise<void> {
  await showSignInFailure(error)
  if (!isLoggedIn()) await show(signUpScreen())
}

/** Shown while the code of the OAuth redirect is exchanged for a session. */
export function OAuthCallbackPage({ code, error: callbackError }: OAuthCallback) {
  const t = useTexts()
  const { close } = useOverlay()
  const { mutate } = useMutation({
    mutationFn: finishBrowserSignIn,
    onSettled(result) {
      close()
      if (result) continueAfterSignIn(result)
    },
  })
  useEffect(() => {
    // The callback only runs while this page is mounted: a user who has left it sees no error.
    mutate({ code, error: callbackError }, { onError: (error) => void showFailure(error) })
  }, [mutate, code, callbackError])
  return (
    <div role="status" className="grid h-full place-content-center justify-items-center gap-16 bg-white p-16 text-16">
      <MediumPulseLoadingIndicator />
      {t.signingIn}
    </div>
  )
}
