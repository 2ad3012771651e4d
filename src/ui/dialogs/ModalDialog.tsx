import { Dialog } from '@base-ui/react/dialog'
import { useRef, type ReactNode } from 'react'

import { markAppeared, useFocusBefore } from '#/navigation'

import { useDialogRoot } from './use-dialog-root'

interface ModalDialogProps {
  readonly children: ReactNode
  /** For screen readers, if the content has no `Dialog.Title`. */
  readonly label?: string
  /** Called instead of closing when the user dismisses the dialog. */
  readonly onDismiss?: () => void
  /** For dialogs that an impatient tap must not close. */
  readonly ignoresOutsideTaps?: boolean
  readonly className?: string
  /** The class that dims the page. */
  readonly backdrop?: string
}

/** The base of all dialogs: dims the page, centres the dialog and moves the focus into it. */
export function ModalDialog({
  children,
  label,
  onDismiss,
  ignoresOutsideTaps = false,
  className = '',
  backdrop = 'bg-black/50',
}: ModalDialogProps) {
  const popup = useRef<HTMLDivElement>(null)
  const focusBefore = useFocusBefore()
  /**
   * Returns the focus itself. Base UI would give it to the opener of an earlier dialog if this one's is gone, or if a field
   * took the focus before the dialog, and to the first button of a page instead of the page.
   */
  const returnFocus = () => {
    const { activeElement } = document
    const hasMovedOn = activeElement !== document.body && !popup.current?.contains(activeElement)
    if (!hasMovedOn) focusBefore()?.focus({ preventScroll: true })
    return false
  }
  return (
    <Dialog.Root {...useDialogRoot(onDismiss, ignoresOutsideTaps)}>
      <Dialog.Portal>
        <Dialog.Backdrop
          className={`fixed inset-0 transition-opacity duration-300 ease-in-out starting:opacity-0 data-ending-style:opacity-0 ${backdrop}`}
        />
        <Dialog.Viewport
          ref={markAppeared}
          className="fixed inset-0 grid place-items-center overflow-y-auto overscroll-y-contain pt-safe-24 pb-safe-24"
        >
          <Dialog.Popup
            ref={popup}
            initialFocus={popup}
            finalFocus={returnFocus}
            aria-label={label}
            className={`outline-none transition duration-300 ease-in-out starting:opacity-0 motion-safe:starting:scale-50 motion-safe:data-ending-style:scale-50 data-ending-style:opacity-0 ${className}`}
          >
            {children}
          </Dialog.Popup>
        </Dialog.Viewport>
      </Dialog.Portal>
    </Dialog.Root>
  )
}
