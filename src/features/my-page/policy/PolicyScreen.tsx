/*
 * Wraps the policy in full-screen overlays, one for each document, with a back button floating
 * above the text.
 */
import { useOverlay } from '#/navigation'
import { RoundBackButton } from '#/ui/controls/RoundBackButton'

import { Policy } from './PolicyPage'

/** Full-screen pages for deep links to the terms and the privacy policy. */
const screen = (text: 'terms' | 'privacy') =>
  function PolicyScreen() {
    const { close } = useOverlay()
    return (
      <div className="relative h-full pt-safe-0">
        <Policy text={text} />
        <div className="absolute top-[calc(env(safe-area-inset-top)+--spacing(8))] left-16">
          <RoundBackButton onClick={close} />
        </div>
      </div>
    )
  }

/**
 * Built once at module level: a component created during a render would be a new type each time
 * and lose its state.
 */
export const TermsScreen = screen('terms')
export const PrivacyScreen = screen('privacy')
