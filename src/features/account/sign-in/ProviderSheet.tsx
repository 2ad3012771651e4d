/*
 * Offers one button per sign-in provider in a bottom sheet and passes the id of the tapped one to
 * the overlay's `close`. Nobody is signed in here: the choice is all that leaves the sheet. The
 * rows come from a fixed table filtered by platform, and a cached query tells which provider was
 * used last.
 */
import { useQuery } from '@tanstack/react-query'
import { Fragment } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { platform } from '#/platform/runtime'
import type { SignInProvider } from '#/platform/sign-in'
import apple from '#/ui/art/apple.svg'
import google from '#/ui/art/google.svg'
import kakao from '#/ui/art/kakao.svg'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'

import { lastProviderProvider } from './last-provider'

/**
 * The order here is the order on screen. Each `id` is both what the sheet closes with and what the
 * remembered provider is compared to.
 */
const providers: readonly { id: SignInProvider; label: string; icon: string; look: string }[] = [
  { id: 'apple', label: 'Login with Apple', icon: apple, look: 'bg-black text-white' },
  { id: 'google', label: 'Login with Google', icon: google, look: 'bg-white' },
  { id: 'kakao', label: 'Login with Kakao', icon: kakao, look: 'bg-[#ffeb3b]' },
]

/** Badge at the provider of the last sign-in. */
function LastProvider() {
  const t = useTexts()
  // The tip on the right is the `after` box: a small square turned by 45 degrees that draws its
  // top and right borders alone. Its background hides the badge's own edge beneath it.
  return (
    <span className="typo-caption10SB relative mr-8 ml-4 justify-self-start rounded-8 border-[1.5px] border-dashed border-primary bg-secondary p-8 text-primary after:absolute after:top-1/2 after:-right-5 after:size-8 after:-translate-y-1/2 after:rotate-45 after:border-t-[1.5px] after:border-r-[1.5px] after:border-dashed after:border-primary after:bg-secondary">
      {t.recent}
    </span>
  )
}

export function ProviderSheet() {
  const t = useTexts()
  const { close } = useOverlay<SignInProvider>()
  // Undefined until the storage has been read. It equals no id then, so the buttons do not wait
  // for it.
  const { data: last } = useQuery(lastProviderProvider)
  // Apple is offered on iOS alone: on Android the list shrinks from three rows to two, Google and
  // Kakao.
  const offered = providers.filter(({ id }) => id !== 'apple' || platform() === 'ios')
  return (
    <BottomSheet title={t.signIn}>
      {/* The buttons are centred, unless the badge needs more than the margin beside them. */}
      <div className="grid grid-cols-[minmax(min-content,1fr)_minmax(min-content,--spacing(240))_minmax(0,1fr)] items-center gap-y-8 pt-4 pb-28">
        {offered.map(({ id, label, icon, look }) => (
          <Fragment key={id}>
            {id === last && <LastProvider />}
            <button
              type="button"
              onClick={() => close(id)}
              className={`press typo-body14M col-start-2 flex min-h-44 items-center justify-center gap-8 px-12 py-4 rounded-12 border border-grey-400 ${look}`}
            >
              <img src={icon} alt="" className="size-20 shrink-0" />
              {label}
            </button>
          </Fragment>
        ))}
      </div>
    </BottomSheet>
  )
}
