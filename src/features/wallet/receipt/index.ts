import type { CandyRewardReceipt } from '#/models/candy-receipt'
import { overlay, show } from '#/navigation'

export interface ReceiptDialogProps {
  readonly receipt: CandyRewardReceipt
  /** What else there is to say, such as a bonus that is still being checked. */
  readonly supportingMessage?: string
  /** False when only its button closes it. */
  readonly isDismissible?: boolean
}

export const candyRewardReceiptDialog = overlay<ReceiptDialogProps>('CandyRewardReceiptDialog', () =>
  import('./CandyRewardReceiptDialog').then((module) => module.CandyRewardReceiptDialog),
)

/** Shows the candy that was just added; resolves when the person has closed it. */
export const showCandyRewardReceiptDialog = (receipt: CandyRewardReceipt, supportingMessage?: string) =>
  show(candyRewardReceiptDialog({ receipt, supportingMessage }))
