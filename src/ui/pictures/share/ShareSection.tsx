import { Download, Share, type LucideIcon } from 'lucide-react'

interface ShareSectionProps {
  readonly saveLabel: string
  readonly shareLabel: string
  readonly onSave: () => void
  readonly onShare: () => void
}

/** Two buttons under what can be kept or passed on as a picture. */
export const ShareSection = ({ saveLabel, shareLabel, onSave, onShare }: ShareSectionProps) => (
  <div className="mt-16 flex justify-center gap-16">
    <ShareButton label={saveLabel} icon={Download} onPress={onSave} />
    <ShareButton label={shareLabel} icon={Share} onPress={onShare} />
  </div>
)

const ShareButton = ({ label, icon: Icon, onPress }: { label: string; icon: LucideIcon; onPress: () => void }) => (
  <button
    type="button"
    onClick={onPress}
    // The tap area reaches 44 points; the button is seen at 32.
    className="relative flex h-32 w-120 items-center justify-center gap-8 rounded-16 border border-sub bg-primary text-white transition-transform duration-80 before:absolute before:inset-x-0 before:-inset-y-6 active:scale-97"
  >
    <span className="truncate text-14/20 font-bold">{label}</span>
    <Icon aria-hidden className="size-16 shrink-0" />
  </button>
)
