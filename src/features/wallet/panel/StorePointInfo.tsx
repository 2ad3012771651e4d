/*
 * Frames the balances in a card with a title, a button for the expiry guide and, for signed-in
 * users, a refresh button. Whether there is a user id decides between the balance panel and the
 * login button. A press on refresh turns the icon and starts the refresh function, which a parent
 * can replace through the prop. The panel gets nothing from here: it reads the wallet query
 * itself.
 */
import { useRef } from 'react'

import { useUserId } from '#/backend/session'
import { showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import { show } from '#/navigation'
import { UnderlinedText } from '#/ui/controls/UnderlinedText'
import { ResetIcon } from '#/ui/icons'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

import { usagePolicyPopup } from '../policy'
import { refreshBalancesOrNotify } from '../refresh-balances'
import { WalletSummaryPanel } from './WalletSummaryPanel'

/** The user's balances, with a link to the expiry rules. Signed-out users get a link to sign in instead. */
export function StorePointInfo({ refresh = refreshBalancesOrNotify }: { refresh?: () => Promise<void> }) {
  const t = useTexts()
  const isSignedIn = useUserId() !== null
  return (
    <section className="rounded-20 border-2 border-primary/75 bg-white px-12 pb-12 shadow-card">
      {/* Too long for one line, the link wraps first. With large text both buttons move below the title. */}
      <div className="flex min-h-60 flex-wrap items-center gap-x-8 py-6">
        <h2 className="text-16 font-semibold">{t.starCandyPouch}</h2>
        <div className="flex grow basis-[min-content] items-center justify-end gap-8">
          <button
            type="button"
            onClick={() => void show(usagePolicyPopup())}
            className="press min-h-48 text-right text-12 font-semibold text-balance text-accessible-primary"
          >
            {t.expiringCandyGuide}
          </button>
          {isSignedIn && <RefreshButton onPress={() => void refresh()} />}
        </div>
      </div>
      {isSignedIn ? (
        <WalletSummaryPanel />
      ) : (
        <button type="button" onClick={() => void showRequireLoginDialog()} className="press min-h-48 text-primary">
          <UnderlinedText text={t.loginRequired} underlineThickness={1} gap={1} />
        </button>
      )}
    </section>
  )
}

/**
 * The icon turns once per press, for a fixed time that says nothing about how long the refresh
 * takes.
 */
function RefreshButton({ onPress }: { onPress: () => void }) {
  const t = useTexts()
  const icon = useRef<HTMLSpanElement>(null)
  const animateIcon = () => {
    // Leaves out just the movement: onPress is called separately, so the balances are still
    // refreshed.
    if (prefersReducedMotion()) return
    // The animation has no fill mode, so the icon goes back to its own style at the end. As 360
    // degrees looks like 0, there is no visible jump.
    icon.current?.animate({ rotate: ['0deg', '360deg'] }, { duration: 800, easing: 'ease-in-out' })
  }
  return (
    <button
      type="button"
      aria-label={t.refresh}
      onClick={() => {
        // Doesn't wait for the animation, so the request starts at once.
        animateIcon()
        onPress()
      }}
      className="-mr-4 grid size-48 shrink-0 place-items-center text-primary"
    >
      <span ref={icon}>
        <ResetIcon className="size-24" />
      </span>
    </button>
  )
}
