import { useEffect } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import { LargePulseLoadingIndicator } from '../loading/PulseLoadingIndicator'
import { ModalDialog } from './ModalDialog'
import { preventDismiss } from './use-dialog-root'

interface WaitingDialogProps {
  readonly message: string
  readonly isOver: boolean
  /** Adds a way out; whoever has opened the dialog sees it close. */
  readonly canLeave?: boolean
}

/** Nothing can be touched while something is under way. It goes by itself. */
export function ProgressDialog({ message, isOver, canLeave = false }: WaitingDialogProps) {
  const t = useTexts()
  const { close } = useOverlay()
  useEffect(() => {
    if (isOver) close()
  }, [isOver, close])
  return (
    <ModalDialog
      label={message}
      onDismiss={canLeave ? undefined : preventDismiss}
      staysOnTapBeside
      className="flex flex-col items-center gap-12 rounded-20 bg-white px-32 py-24 font-medium"
    >
      <LargePulseLoadingIndicator />
      {message}
      {canLeave && (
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
