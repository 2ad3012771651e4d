/*
 * Two buttons of the same look hand a press to the callbacks of the parent. They keep no state and
 * stay enabled while a callback runs, so repeated taps must be handled by the caller.
 */
import type { LucideIcon } from 'lucide-react'

import { useTexts } from '#/l10n'
import { SaveIcon, ShareIcon } from '#/ui/icons'

interface ShareSectionProps {
  readonly onSave: () => void
  readonly onShare: () => void
}

/** The save and share buttons below captured content. The image does not contain them. */
export function ShareSection({ onSave, onShare }: ShareSectionProps) {
  const t = useTexts()
  return (
    <div className="mt-16 flex flex-wrap justify-center gap-x-16 gap-y-8 captured:hidden">
      <ShareButton label={t.save} icon={SaveIcon} onPress={onSave} />
      <ShareButton label={t.share} icon={ShareIcon} onPress={onShare} />
    </div>
  )
}

/**
 * `icon` is renamed because JSX takes a lowercase tag for an HTML element. The icon is hidden from
 * screen readers, which read the label.
 */
const ShareButton = ({ label, icon: Icon, onPress }: { label: string; icon: LucideIcon; onPress: () => void }) => (
  <button
    type="button"
    onClick={onPress}
    className="press tap-44 flex min-h-32 min-w-120 items-center justify-center gap-8 rounded-16 px-12 border border-sub bg-primary text-on-primary"
  >
    <span className="typo-body14B">{label}</span>
    <Icon aria-hidden className="size-16 shrink-0" />
  </button>
)
