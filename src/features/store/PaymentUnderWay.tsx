/*
 * Shows a waiting dialog for as long as the purchase progress counts as paying.
 */
import { useTexts } from '#/l10n'
import { WaitingDialog } from '#/ui/dialogs/WaitingDialog'

import { isPaying, purchaseProgressProvider } from './purchases/progress'

export function PaymentUnderWay() {
  const t = useTexts()
  return <WaitingDialog message={t.loading} isOver={!purchaseProgressProvider(isPaying)} />
}
