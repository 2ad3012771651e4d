import { useState } from 'react'

import { DOUBLE_TAP } from '#/core/double-tap'
import { backFromOverlay, useOverlay, useOverlayBack } from '#/navigation'

interface OpenChange {
  readonly reason: string
  /** Its `timeStamp` is the time of the tap, even if a busy phone handles it later. */
  readonly event: Event
  readonly cancel: () => void
  readonly allowPropagation: () => void
}

/** Pass this as `onDismiss` if the user must not dismiss the dialog. */
export const preventDismiss = () => {}

/**
 * Returns the props with which a `Root` of Base UI opens and closes with its overlay. `onDismiss` is called instead of
 * closing, however the user dismisses it: back navigation, Escape, a tap outside or a swipe. With `ignoresTouch` a tap
 * outside and a swipe do nothing.
 */
export function useDialogRoot(onDismiss?: () => void, ignoresTouch = false) {
  const { open, isTop, close } = useOverlay()
  useOverlayBack(onDismiss)
  const [openedAt] = useState(() => performance.now())
  return {
    open,
    onOpenChange: (next: boolean, { reason, event, cancel, allowPropagation }: OpenChange) => {
      if (next) return
      if (reason === 'escape-key') {
        // `#/navigation` handles Escape for all overlays, as back navigation.
        cancel()
        allowPropagation()
      } else if (reason === 'close-watcher') {
        // Android's back gesture in a browser. Base UI reports it only to sheets, even if another overlay is on top.
        cancel()
        backFromOverlay()
      } else if (reason === 'outside-press' && event.timeStamp - openedAt < DOUBLE_TAP) {
        // `ignoreStrayTaps` cannot ignore the second half of a double tap outside a menu: menus close before the click.
        cancel()
      } else if (isTop && !ignoresTouch) {
        if (onDismiss) onDismiss()
        else close()
      }
    },
  }
}
