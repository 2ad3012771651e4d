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
 * overlay opened, or an earlier one if that is gone. A text field that the user had left does not get it back, because that
 * would open a phone's keyboard: the page or dialog around the field gets it.
 */
export function useFocusBefore(): () => HTMLElement | null | undefined {
  const [find] = useState(() => {
    const before = focused
    const last = before.at(-1)
    // A page below a full-screen overlay is already inert, which has taken the focus from its field.
    const isInUse = last === document.activeElement || Boolean(last?.closest('[inert]'))
    return () => {
      const latest = before.findLast((element) => element.isConnected)
      if (!latest?.matches('input, textarea, [contenteditable]') || (latest === last && isInUse)) return latest
      return latest.closest<HTMLElement>('main, [role=dialog][tabindex]')
    }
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
