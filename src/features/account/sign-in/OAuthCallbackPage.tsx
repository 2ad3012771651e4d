import { useMutation } from '@tanstack/react-query'
import { useEffect } from 'react'

import { useTexts } from '#/l10n'
import { show, signUpScreen, useOverlay } from '#/navigation'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { isLoggedIn } from '../user-info'
import { continueAfterSignIn } from './after-sign-in'
import { finishBrowserSignIn, type OAuthCallback } from './sign-in'
import { showSignInFailure } from './sign-in-failure'

/** The phone may have ended the application meanwhile: then the page on which the person can try again is gone. */
async function leadBack(error: Error): Promise<void> {
  await showSignInFailure(error)
  if (!isLoggedIn()) await show(signUpScreen())
}

/** Seen for the moment in which the answer that the phone's browser has brought becomes a session. */
export function OAuthCallbackPage({ code, error: refusal }: OAuthCallback) {
  const t = useTexts()
  const { close } = useOverlay()
  const { mutate } = useMutation({
    mutationFn: finishBrowserSignIn,
    onSettled(person) {
      close()
      if (person) continueAfterSignIn(person)
    },
  })
  useEffect(() => {
    // Whoever has gone back meanwhile is about something else, and hears of no failure.
    mutate({ code, error: refusal }, { onError: (error) => void leadBack(error) })
  }, [mutate, code, refusal])
  return (
    <div role="status" className="grid h-full place-content-center justify-items-center gap-16 bg-white p-16 text-16">
      <MediumPulseLoadingIndicator />
      {t.signingIn}
    </div>
  )
}
