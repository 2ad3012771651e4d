import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

interface HiddenCloseButtonProps {
  /** Called instead of closing. */
  readonly onPressed?: () => void
}

/** For screen readers, in dialogs that are otherwise closed only by a tap outside, a swipe or back navigation. */
export function HiddenCloseButton({ onPressed }: HiddenCloseButtonProps) {
  const t = useTexts()
  const { close } = useOverlay()
  return (
    <button type="button" tabIndex={-1} onClick={onPressed ?? (() => close())} className="sr-only">
      {t.close}
    </button>
  )
}
