import { useMutation } from '@tanstack/react-query'
import { useEffect } from 'react'

import { useOverlay } from '#/navigation'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'

import { goOn } from './go-on'
import { signInFromBrowser, type BrowserAnswer } from './sign-in'
import { showSignInFailure } from './sign-in-failure'

/** Seen for the moment in which the answer that the phone's browser has brought becomes a session. */
export function OAuthCallbackPage({ code, error: refusal }: BrowserAnswer) {
  const { close } = useOverlay()
  const { mutate } = useMutation({
    mutationFn: signInFromBrowser,
    onSettled(person, error) {
      close()
      if (error) void showSignInFailure(error)
      if (person) goOn(person)
    },
  })
  useEffect(() => mutate({ code, error: refusal }), [mutate, code, refusal])
  return (
    <LoadingOverlay isVisible barrierColor="white">
      <></>
    </LoadingOverlay>
  )
}
