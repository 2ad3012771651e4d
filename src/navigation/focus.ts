// Where the focus goes when the element that had it is gone.

import { useState } from 'react'

import { afterFrame } from '#/core/after-frame'

/** The last focused elements, the latest last. */
let focused: readonly HTMLElement[] = []
const rememberFocus = ({ target }: FocusEvent) => {
  if (target instanceof HTMLElement) focused = [...focused.filter((one) => one !== target), target].slice(-10)
}

/** Returns a function that stops it. */
export function rememberFocusedElements(): () => void {
  document.addEventListener('focusin', rememberFocus)
  return () => document.removeEventListener('focusin', rememberFocus)
}

/**
 * For overlays, which return the focus when they close. Returns a function that finds the element that had it before the
 * overlay opened. If that is gone, it finds an earlier one, but no text field, which would open a phone's keyboard.
 */
export function useFocusBefore(): () => HTMLElement | undefined {
  const [find] = useState(() => {
    const before = focused
    const last = before.at(-1)
    return () =>
      before.findLast((one) => one.isConnected && (one === last || !one.matches('input, textarea, [contenteditable]')))
  })
  return find
}

/** Whether the focused element was removed. At the start no element had the focus yet. */
export const isFocusLost = (): boolean => focused.length > 0 && document.activeElement === document.body

/** Moves the focus to the top of a new page, for keyboards and screen readers. Does nothing if the page has set it. */
export const focusTop = (page: HTMLElement | null) =>
  afterFrame(() => {
    if (!page?.contains(document.activeElement)) page?.closest('main')?.focus({ preventScroll: true })
  })
