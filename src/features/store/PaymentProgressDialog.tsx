/*
 * Shows a progress dialog that is over once the purchase progress no longer counts as paying.
 */
import { useTexts } from '#/l10n'
import { ProgressDialog } from '#/ui/dialogs/ProgressDialog'

import { isPaying, purchaseProgressProvider } from './purchases/progress'

export function PaymentProgressDialog() {
  const t = useTexts()
  return <ProgressDialog message={t.loading} isOver={!purchaseProgressProvider(isPaying)} />
}
