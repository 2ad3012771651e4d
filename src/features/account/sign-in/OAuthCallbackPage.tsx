import { useEffect } from 'react'

import { show, signUpScreen, useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { ErrorIcon } from '#/ui/icons'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

/** Where a sign-in in the browser comes back to. With a code it gives way to the page below at once. */
export function OAuthCallbackPage({ address }: { address: string }) {
  const { close } = useOverlay()
  const hasCode = new URL(address).searchParams.has('code')
  useEffect(() => {
    if (hasCode) close()
  }, [hasCode, close])

  const signInAgain = () => {
    close()
    void show(signUpScreen())
  }

  return (
    <div className="flex h-full flex-col items-center justify-center gap-16 p-16 text-center">
      {hasCode ? (
        <>
          <MediumPulseLoadingIndicator />
          <p className="text-16">로그인 처리중...</p>
        </>
      ) : (
        <>
          <ErrorIcon className="size-48 text-error" />
          <h1 className="text-22 font-bold">로그인 오류</h1>
          <p>Exception: 로그인에 실패했습니다: 인증 코드가 없습니다</p>
          <QuorviActionButton label="다시 시도" onPressed={signInAgain} />
          <QuorviActionButton label="홈으로 돌아가기" variant="secondary" onPressed={close} />
        </>
      )}
    </div>
  )
}
