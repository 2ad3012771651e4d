/*
 * Presents a receipt as a modal dialog: a title, one row per currency, an optional message and a
 * confirm button. The receipt comes in complete through the props, and the rows do the formatting.
 */
import { Dialog } from '@base-ui/react/dialog'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { preventDismiss } from '#/ui/dialogs/use-dialog-root'

import type { ReceiptDialogProps } from '.'
import { CandyRewardReceiptRow } from './CandyRewardReceiptRow'

/** Shows the candy that was granted for a purchase or an ad, and the new balances. */
export function CandyRewardReceiptDialog({ receipt, supportingMessage, isDismissible = true }: ReceiptDialogProps) {
  // If the dialog isn't dismissible, preventDismiss handles attempts to dismiss it, and the
  // confirm button still closes it through the overlay. The prefix of the receipt's id tells
  // purchases from other grants, which changes how a row words the balance.
  const t = useTexts()
  const { close } = useOverlay()
  return (
    <ModalDialog
      onDismiss={isDismissible ? undefined : preventDismiss}
      className="flex max-h-[min(--spacing(560),100%)] w-[calc(100vw---spacing(48))] max-w-360 flex-col gap-12 overflow-y-auto rounded-20 bg-white px-20 pt-20"
    >
      <Dialog.Title className="my-8 text-center text-18 font-bold">{t.candyAdded}</Dialog.Title>
      {receipt.items.map((item) => (
        <CandyRewardReceiptRow key={item.currency} item={item} isPurchase={receipt.id.startsWith('PURCHASE:')} />
      ))}
      {supportingMessage && <p className="text-center text-12/18 text-grey-700">{supportingMessage}</p>}
      <footer className="sticky bottom-0 grid bg-white pt-8 pb-20">
        <QuorviActionButton label={t.confirm} onPressed={() => close()} />
      </footer>
    </ModalDialog>
  )
}
