import { useRef } from 'react'

import { useUserId } from '#/backend/session'
import { showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import { show } from '#/navigation'
import { UnderlinedText } from '#/ui/controls/UnderlinedText'
import { ResetIcon } from '#/ui/icons'
import { wantsLessMotion } from '#/ui/motion/wants-less-motion'

import { usagePolicyPopup } from '../policy'
import { WalletSummaryPanel } from './WalletSummaryPanel'

interface StorePointInfoProps {
  readonly title: string
  readonly onRefresh?: () => void
}

/** The person's candy in a frame, with the way to when it expires; whoever is signed out may sign in here. */
export function StorePointInfo({ title, onRefresh }: StorePointInfoProps) {
  const t = useTexts()
  const isSignedIn = useUserId() !== null
  return (
    <section className="rounded-20 border-2 border-primary/75 bg-white px-12 pb-12 shadow-card">
      <div className="flex min-h-60 items-center gap-8">
        <h2 className="min-w-0 grow truncate text-16 font-semibold">{title}</h2>
        <button
          type="button"
          onClick={() => void show(usagePolicyPopup())}
          className="press line-clamp-2 min-h-48 max-w-[45%] text-right text-12 font-semibold text-accessible-primary"
        >
          {t.expiringCandyGuide}
        </button>
        {onRefresh && <RefreshButton onPress={onRefresh} />}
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

function RefreshButton({ onPress }: { onPress: () => void }) {
  const t = useTexts()
  const icon = useRef<HTMLSpanElement>(null)
  const turn = () => {
    if (wantsLessMotion()) return
    icon.current?.animate({ rotate: ['0deg', '360deg'] }, { duration: 500, easing: 'ease-in-out' })
  }
  return (
    <button
      type="button"
      aria-label={t.refresh}
      onClick={() => {
        turn()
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
