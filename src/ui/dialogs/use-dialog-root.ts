import { useState } from 'react'

import { backFromOverlay, useOverlay, useOverlayBack } from '#/navigation'

interface OpenChange {
  readonly reason: string
  /** Its time is that of the tap, however late a busy phone gets to it. */
  readonly event: Event
  readonly cancel: () => void
  readonly allowPropagation: () => void
}

/**
 * In milliseconds. Until then a tap beside a menu is the second half of the tap that has opened it. Menus close on touch,
 * before the click that `ignoreStrayTaps` could ignore.
 */
const DOUBLE_TAP = 400

/** As `onDismiss`: the person cannot leave. */
export const preventDismiss = () => {}

/**
 * What a root of Base UI needs to open and close with its overlay. `onDismiss` runs in place of closing, however the
 * person tries to leave: back, Escape, a tap beside it or a swipe. The last two may be no more than impatience, and do
 * nothing where `staysOnTouch`.
 */
export function useDialogRoot(onDismiss?: () => void, staysOnTouch = false) {
  const { open, isTop, close } = useOverlay()
  useOverlayBack(onDismiss)
  const [openedAt] = useState(() => performance.now())
  return {
    open,
    onOpenChange: (next: boolean, { reason, event, cancel, allowPropagation }: OpenChange) => {
      if (next) return
      if (reason === 'escape-key') {
        // Escape means "back", which the navigation answers for everything that lies over the page.
        cancel()
        allowPropagation()
      } else if (reason === 'close-watcher') {
        // Android's back gesture in a browser, of which only a sheet hears, whatever lies over it.
        cancel()
        backFromOverlay()
      } else if (reason === 'outside-press' && event.timeStamp - openedAt < DOUBLE_TAP) {
        cancel()
      } else if (isTop && !staysOnTouch) {
        if (onDismiss) onDismiss()
        else close()
      }
    },
  }
}
