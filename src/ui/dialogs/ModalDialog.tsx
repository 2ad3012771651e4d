import { Dialog } from '@base-ui/react/dialog'
import { useRef, type ReactNode } from 'react'

import { markAppeared } from '#/navigation'

import { useDialogRoot } from './use-dialog-root'

interface ModalDialogProps {
  readonly children: ReactNode
  /** Its name for screen readers, when no `Dialog.Title` inside gives one. */
  readonly label?: string
  /** Runs in place of closing when the person wants to leave. */
  readonly onDismiss?: () => void
  /** A tap beside it, which may be no more than impatience, leaves it open. */
  readonly staysOnTapBeside?: boolean
  readonly className?: string
  /** What dims the page. */
  readonly backdrop?: string
}

/** What every dialog over the page stands in: the dimmed page, the place in its middle, the focus. */
export function ModalDialog({
  children,
  label,
  onDismiss,
  staysOnTapBeside = false,
  className = '',
  backdrop = 'bg-black/50',
}: ModalDialogProps) {
  const popup = useRef<HTMLDivElement>(null)
  return (
    <Dialog.Root {...useDialogRoot(onDismiss, staysOnTapBeside)}>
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
