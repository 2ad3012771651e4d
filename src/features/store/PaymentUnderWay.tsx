import { useTexts } from '#/l10n'
import { WaitingDialog } from '#/ui/dialogs/WaitingDialog'

import { purchaseProgressProvider } from './purchases/progress'

export function PaymentUnderWay() {
  const t = useTexts()
  const isPaying = purchaseProgressProvider(({ phases }) => Object.values(phases).includes('paying'))
  return <WaitingDialog message={t.loading} isOver={!isPaying} />
}
