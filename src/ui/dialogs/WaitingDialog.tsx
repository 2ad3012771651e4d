/*
 * Blocks the screen with a message until the caller sets `isOver`.
 */
import { useEffect } from 'react'

import { useOverlay } from '#/navigation'

import { LargePulseLoadingIndicator } from '../loading/PulseLoadingIndicator'
import { ModalDialog } from './ModalDialog'

/**
 * Has to be passed as `onDismiss`: if that were undefined, a dismissal would close the dialog.
 */
const stay = () => {}

/** Nothing can be touched while something is under way. It goes by itself. */
export function WaitingDialog({ message, isOver }: { message: string; isOver: boolean }) {
  const { close } = useOverlay()
  // If `isOver` is already true at mounting, this closes right after the first render.
  useEffect(() => {
    if (isOver) close()
  }, [isOver, close])
  return (
    <ModalDialog
      label={message}
      onDismiss={stay}
      className="flex flex-col items-center gap-12 rounded-20 bg-white px-32 py-24 font-medium"
    >
      <LargePulseLoadingIndicator />
      {message}
    </ModalDialog>
  )
}
