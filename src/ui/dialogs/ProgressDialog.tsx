import { useEffect } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import { LargePulseLoadingIndicator } from '../loading/PulseLoadingIndicator'
import { ModalDialog } from './ModalDialog'
import { preventDismiss } from './use-dialog-root'

interface ProgressDialogProps {
  readonly message: string
  readonly isOver: boolean
  /** Adds a cancel button. It only closes the dialog: when `show` resolves, the caller has to abort the operation. */
  readonly canCancel?: boolean
}

/** Blocks the screen during an operation and closes automatically once `isOver` is true. */
export function ProgressDialog({ message, isOver, canCancel = false }: ProgressDialogProps) {
  const t = useTexts()
  const { close } = useOverlay()
  useEffect(() => {
    if (isOver) close()
  }, [isOver, close])
  return (
    <ModalDialog
      label={message}
      onDismiss={canCancel ? undefined : preventDismiss}
      ignoresOutsideTaps
      className="flex flex-col items-center gap-12 rounded-20 bg-white px-32 py-24 font-medium"
    >
      <LargePulseLoadingIndicator />
      {message}
      {canCancel && (
        <button
          type="button"
          className="press -mb-12 min-h-48 min-w-80 rounded-12 px-12 text-16 font-bold active:bg-grey-100"
          onClick={() => close()}
        >
          {t.cancel}
        </button>
      )}
    </ModalDialog>
  )
}
