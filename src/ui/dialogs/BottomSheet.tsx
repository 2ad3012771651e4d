import { Drawer } from '@base-ui/react/drawer'
import type { ReactNode } from 'react'

import { markAppeared } from '#/navigation'

import { HiddenCloseButton } from './HiddenCloseButton'
import { useDialogRoot } from './use-dialog-root'

interface BottomSheetProps {
  readonly title: string
  readonly children: ReactNode
  /** Buttons that stay visible below the scrolling content. */
  readonly buttons?: ReactNode
  /** Called instead of closing when the user dismisses the sheet. */
  readonly onDismiss?: () => void
  /** Only its buttons and back navigation close it, not a tap outside or a swipe. */
  readonly isFixed?: boolean
  /** Always reaches up to the portal's bar. The content has to scroll by itself. */
  readonly isTall?: boolean
}

const BottomSheetHeader = ({
  title,
  onDismiss,
  isFixed,
}: Pick<BottomSheetProps, 'title' | 'onDismiss' | 'isFixed'>) => (
  <header className="flex min-h-70 shrink-0 flex-col items-center justify-between gap-8 px-16 py-16 text-center">
    <span className={`h-5 w-100 shrink-0 rounded-full ${isFixed ? '' : 'bg-grey-300'}`} />
    <Drawer.Title className="typo-body14B text-accessible-primary">{title}</Drawer.Title>
    {!isFixed && <HiddenCloseButton onPressed={onDismiss} />}
  </header>
)

/** Closes by a tap outside, a swipe down or back navigation. */
export const BottomSheet = ({
  title,
  children,
  buttons,
  onDismiss,
  isFixed = false,
  isTall = false,
}: BottomSheetProps) => (
  <Drawer.Root {...useDialogRoot(onDismiss, isFixed)}>
    <Drawer.Portal>
      <Drawer.Backdrop className="fixed inset-0 bg-black/50 opacity-[calc(1-var(--drawer-swipe-progress))] transition-opacity duration-300 starting:opacity-0 data-ending-style:opacity-0 data-swiping:duration-0" />
      <Drawer.Viewport ref={markAppeared} className="fixed inset-0 flex items-end justify-center">
        <Drawer.Popup
          className={`flex w-full max-w-[600px] [translate:0_var(--drawer-swipe-movement-y)] flex-col rounded-t-40 bg-white outline-none transition-[translate] duration-300 ease-out starting:[translate:0_100%] data-ending-style:[translate:0_100%] data-swiping:duration-0 ${isTall ? 'h-(--max-height)' : 'max-h-(--max-height)'} [--max-height:calc(100dvh-env(safe-area-inset-top)---spacing(56))]`}
        >
          <BottomSheetHeader title={title} onDismiss={onDismiss} isFixed={isFixed} />
          <Drawer.Content
            className={`min-h-0 ${isTall ? 'flex grow flex-col' : `overflow-y-auto overscroll-y-contain px-16 ${buttons ? 'pb-16' : 'pb-safe-16'}`}`}
          >
            {children}
          </Drawer.Content>
          {buttons && <div className="flex shrink-0 gap-8 px-16 pt-8 pb-safe-16">{buttons}</div>}
        </Drawer.Popup>
      </Drawer.Viewport>
    </Drawer.Portal>
  </Drawer.Root>
)
