import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import { CancelIcon } from '../icons'
import { HiddenCloseButton } from './HiddenCloseButton'
import { ModalDialog } from './ModalDialog'
import { preventDismiss } from './use-dialog-root'

interface LargePopupWidgetProps {
  readonly children: ReactNode
  /** For screen readers. */
  readonly label: string
  /** Shown over the top edge of the box. */
  readonly title?: ReactNode
  readonly closeButtonPlacement?: 'topRight' | 'bottom' | 'none'
  /** While false, the user cannot close the popup. */
  readonly closeEnabled?: boolean
  /** Called instead of closing. */
  readonly onClose?: () => void
  /** A class such as `w-345`. */
  readonly width?: string
  /** Classes for colour, corners and padding of the box. */
  readonly className?: string
  /** The class that dims the page. Pass `bg-transparent` if another overlay already dims it. */
  readonly backdrop?: string
}

/** For taps outside of the controls. */
const hideKeyboard = (target: EventTarget) => {
  const isControl = target instanceof Element && target.closest('button, a, input, textarea, label')
  if (!isControl && document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
}

/** The large rounded popup for voting and its celebration. */
export function LargePopupWidget({
  children,
  label,
  title,
  closeButtonPlacement = 'topRight',
  closeEnabled = true,
  onClose,
  width = 'w-345',
  className = 'rounded-120 bg-white',
  backdrop,
}: LargePopupWidgetProps) {
  const t = useTexts()
  const { close } = useOverlay()
  const leave = onClose ?? (() => close())
  const button = 'press flex min-h-48 min-w-48 items-center justify-center gap-4 text-white disabled:opacity-40'
  return (
    <ModalDialog
      label={label}
      backdrop={backdrop}
      onDismiss={closeEnabled ? onClose : preventDismiss}
      className={`flex max-w-full flex-col items-end ${width}`}
    >
      {closeButtonPlacement === 'topRight' && (
        <button
          type="button"
          aria-label={t.close}
          disabled={!closeEnabled}
          onClick={leave}
          className={`mr-16 ${button}`}
        >
          <CancelIcon className="size-24" />
        </button>
      )}
      {closeButtonPlacement === 'none' && closeEnabled && <HiddenCloseButton onPressed={onClose} />}
      <div className="relative w-full" onPointerDown={(event) => hideKeyboard(event.target)}>
        <div className={`overflow-hidden border-2 border-secondary ${className}`}>{children}</div>
        {title && <div className="absolute inset-x-0 top-0 grid min-h-48 items-center px-33 text-center">{title}</div>}
      </div>
      {closeButtonPlacement === 'bottom' && (
        <button
          type="button"
          disabled={!closeEnabled}
          onClick={leave}
          className={`mr-16 text-14 font-semibold ${button}`}
        >
          {t.close}
          <CancelIcon className="size-24" />
        </button>
      )}
    </ModalDialog>
  )
}
