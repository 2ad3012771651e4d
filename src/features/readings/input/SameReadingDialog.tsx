/*
 * Warns that a matching reading exists and returns the user's decision to `askForReading`, which
 * awaits it. Confirming closes the overlay with true and cancelling with false. Taps outside are
 * ignored, so that a stray touch does not count as an answer.
 */
import { Dialog } from '@base-ui/react/dialog'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { DialogButton, DialogCard } from '#/ui/dialogs/DialogCard'

import { birthSlots } from '../birth-slots'
import type { SameReadingProps } from './ask-for-reading'

/** Asks whether to repeat a reading that the user already has, and shows its birth data. */
export function SameReadingDialog({ title, message, birth }: SameReadingProps) {
  const t = useTexts()
  const { close } = useOverlay<boolean>()
  // Undefined if the birth time is unknown, since no slot has the value null.
  const slot = birthSlots(t).find(({ value }) => value === birth.slot)
  // Pairs of label and text. The filter drops pairs without text, so an unknown birth time leaves
  // out its whole line. A day such as "1999-11-02" is shown as "1999.11.02".
  const facts = [
    [t.birthDate, birth.day.replaceAll('-', '.')],
    [t.birthTime, slot?.name],
    [t.gender, birth.gender === 'male' ? t.male : t.female],
  ].filter(([, value]) => value)
  return (
    <DialogCard ignoresOutsideTaps className="grid grid-cols-1 gap-12">
      <Dialog.Title className="text-18 font-bold">{title}</Dialog.Title>
      <Dialog.Description className="text-grey-700">{message}</Dialog.Description>
      <ul className="grid gap-6 rounded-12 bg-grey-100 p-16 text-left">
        {facts.map(([name, value]) => (
          <li key={name}>
            • {name}: {value}
          </li>
        ))}
      </ul>
      <p className="mt-4 font-semibold">{t.wantNewGoonghap}</p>
      <div className="mt-4 flex flex-wrap gap-8">
        <DialogButton onClick={() => close(false)}>{t.cancel}</DialogButton>
        <QuorviActionButton
          label={t.startGoonghapAnalysis}
          onPressed={() => close(true)}
          className="min-w-fit flex-2"
        />
      </div>
    </DialogCard>
  )
}
