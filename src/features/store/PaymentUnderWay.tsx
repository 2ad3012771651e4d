import { useEffect } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { LargePulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { purchaseProgressProvider } from './purchases/progress'

const stay = () => {}

/** Nothing can be touched while somebody pays. It goes by itself. */
export function PaymentUnderWay() {
  const t = useTexts()
  const { close } = useOverlay()
  const isPaying = purchaseProgressProvider(({ phases }) => Object.values(phases).includes('paying'))
  useEffect(() => {
    if (!isPaying) close()
  }, [isPaying, close])
  return (
    <ModalDialog
      label={t.loading}
      onDismiss={stay}
      className="flex flex-col items-center gap-12 rounded-20 bg-white px-32 py-24 font-medium"
    >
      <LargePulseLoadingIndicator />
      {t.loading}
    </ModalDialog>
  )
}
