import type { CandyRewardReceipt } from '#/models/candy-receipt'
import { overlay, show } from '#/navigation'

export interface ReceiptDialogProps {
  readonly receipt: CandyRewardReceipt
  /** For example that a bonus is still being checked. */
  readonly supportingMessage?: string
  /** If false, only the button closes the dialog. */
  readonly isDismissible?: boolean
}

export const candyRewardReceiptDialog = overlay<ReceiptDialogProps>('CandyRewardReceiptDialog', () =>
  import('./CandyRewardReceiptDialog').then((module) => module.CandyRewardReceiptDialog),
)

/** Shows the candy that was granted. Resolves when the user has closed the dialog. */
export const showCandyRewardReceiptDialog = (receipt: CandyRewardReceipt, supportingMessage?: string) =>
  show(candyRewardReceiptDialog({ receipt, supportingMessage }))
