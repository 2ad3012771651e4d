/*
 * Renders a sample voting popup whose button always opens an error dialog.
 */
import { useTexts } from '#/l10n'

import starCandy from '../art/star-candy.svg'
import { QuorviActionButton } from '../controls/ActionButton'
import { showSimpleDialog } from '../dialogs'
import { LargePopupWidget } from '../dialogs/LargePopupWidget'

/**
 * The input is uncontrolled and its value is never read. It stays a text field, because a number
 * field would reject the comma in "1,000"; inputMode only asks for a numeric keyboard.
 */
export function SamplePopup() {
  const t = useTexts()
  return (
    <LargePopupWidget
      label={t.vote}
      className="grid h-400 place-content-center justify-items-center gap-24 rounded-120 bg-white"
    >
      <img src={starCandy} alt="" className="size-80" />
      <input
        aria-label={t.voting}
        inputMode="numeric"
        defaultValue="1,000"
        className="h-50 w-240 rounded-25 px-24 text-16 font-bold inset-ring-1 inset-ring-primary outline-none"
      />
      <QuorviActionButton
        label={t.vote}
        onPressed={() => void showSimpleDialog({ type: 'error', content: t.votingFailed })}
        className="w-240"
      />
    </LargePopupWidget>
  )
}
