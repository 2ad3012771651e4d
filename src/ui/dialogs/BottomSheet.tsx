import { Drawer } from '@base-ui/react/drawer'
import type { ReactNode } from 'react'

import { markAppeared } from '#/navigation'

import { useDialogRoot } from './use-dialog-root'

interface BottomSheetProps {
  readonly title: string
  readonly children: ReactNode
  /** The buttons that stay in sight below what scrolls. */
  readonly buttons?: ReactNode
  /** Runs in place of closing when the person wants to leave. */
  readonly onDismiss?: () => void
  /** Only its own buttons and "back" close it, no tap beside it and no swipe. */
  readonly isFixed?: boolean
  /** Reaches up to the portal's bar whatever it holds, and leaves the scrolling to that. */
  readonly isTall?: boolean
}

/** The handle, where there is one, and the name of a sheet. */
const BottomSheetHeader = ({ title, isFixed }: { title: string; isFixed: boolean }) => (
  <header className="flex min-h-70 shrink-0 flex-col items-center justify-between gap-8 px-16 py-16 text-center">
    <span className={`h-5 w-100 shrink-0 rounded-full ${isFixed ? '' : 'bg-grey-300'}`} />
    <Drawer.Title className="typo-body14B text-accessible-primary">{title}</Drawer.Title>
  </header>
)

/** Comes up from the lower edge and leaves by a swipe, like everything over the page by "back". */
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
          className={`flex w-full max-w-[600px] [translate:0_var(--drawer-swipe-movement-y)] flex-col rounded-t-40 bg-white outline-none transition-[translate] duration-300 ease-out starting:[translate:0_100%] data-ending-style:[translate:0_100%] data-swiping:duration-0 ${isTall ? 'h-(--most)' : 'max-h-(--most)'} [--most:calc(100dvh-env(safe-area-inset-top)---spacing(56))]`}
        >
          <BottomSheetHeader title={title} isFixed={isFixed} />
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
