import { useMutation } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import { show, useOverlay } from '#/navigation'
import { appSettingProvider, languageDisplayName } from '#/settings'
import { changeLanguage } from '#/ui/change-language'
import { RoundBackButton } from '#/ui/controls/RoundBackButton'
import { GlobalIcon, PlayFillIcon } from '#/ui/icons'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'
import { LargePulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { languageSheet, providerSheet } from '../sheets'
import { continueAfterSignIn } from './after-sign-in'
import { LoginCarousel } from './LoginCarousel'
import { signIn } from './sign-in'
import { showSignInFailure } from './sign-in-failure'

function LanguageSelector() {
  const language = appSettingProvider((state) => state.language)
  const choose = async () => {
    const code = await show(languageSheet())
    if (code) await changeLanguage(code)
  }
  return (
    <button
      type="button"
      onClick={() => void choose()}
      className="press flex min-h-48 shrink-0 items-center gap-12 rounded-30 border-[1.5px] border-primary px-32 text-primary"
    >
      <GlobalIcon className="size-24" />
      <span className="typo-body16M grow text-left text-black">{languageDisplayName(language)}</span>
      <PlayFillIcon className="size-14 rotate-90" />
    </button>
  )
}

/** The first page of the sign-up screen. After the sign-in the user returns to the page below. */
export function LoginPage() {
  const t = useTexts()
  const { close } = useOverlay()

  const { mutate, isPending } = useMutation({ mutationFn: signIn, onSuccess: continueAfterSignIn })

  async function chooseProvider() {
    const provider = await show(providerSheet())
    // The callback only runs while this page is mounted: a user who has left it sees no error.
    if (provider) mutate(provider, { onError: (error) => void showSignInFailure(error) })
  }

  return (
    <div className="relative h-full">
      {/* Above the loading cover, because an iPhone has no other way back if the provider does not respond. */}
      <div className="absolute top-0 left-20 z-1 pt-safe-20">
        <RoundBackButton look="grey" onClick={close} />
      </div>
      <LoadingOverlay isVisible={isPending} barrierColor="#00000073" indicator={<LargePulseLoadingIndicator />}>
        <div className="flex h-full flex-col gap-24 bg-secondary px-20 pt-safe-86 pb-safe-20">
          <LoginCarousel />
          <LanguageSelector />
          <button
            type="button"
            onClick={() => void chooseProvider()}
            className="press typo-title18SB min-h-48 shrink-0 rounded-30 border border-secondary bg-primary text-on-primary"
          >
            {t.signIn}
          </button>
        </div>
      </LoadingOverlay>
    </div>
  )
}
