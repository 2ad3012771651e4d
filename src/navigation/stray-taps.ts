// Ignores taps that hit what has just appeared under the finger: the user aimed at what was there before.

import { afterFrame } from '#/core/after-frame'
import { DOUBLE_TAP } from '#/core/double-tap'

/** In CSS pixels: further apart, two taps are no double tap. */
const SAME_SPOT = 30
/** In milliseconds: a user who sees something unexpected can stop the finger within this time. */
const REACTION_TIME = 250
/** In milliseconds: a tap at the same position may repeat the last one, by a user who has not seen its effect yet. */
const REPEAT_TIME = 400

interface Tap {
  /** In milliseconds, when the finger tapped. A busy phone handles the tap later. */
  readonly time: number
  readonly x: number
  readonly y: number
  /** The button, link or row that was hit. */
  readonly control: unknown
  /** When the control came to its place. */
  readonly appearedAt: number
}

/** Returns a function that takes each tap in turn and returns whether to ignore it. */
export function strayTapDetector(): (tap: Tap) => boolean {
  let last: Tap | undefined
  return (tap) => {
    // After a tap on a label the browser also clicks its input, at the same time. That is no second tap.
    const before = last?.time === tap.time ? undefined : last
    const isAtSameSpot = before !== undefined && Math.hypot(tap.x - before.x, tap.y - before.y) < SAME_SPOT
    const isSecondHalf = isAtSameSpot && tap.control !== before.control && tap.time - before.time < DOUBLE_TAP
    // A second half has hit no control: a third tap on the same one is still part of the same impatience.
    last = isSecondHalf ? { ...tap, control: undefined } : tap
    return isSecondHalf || tap.time - tap.appearedAt < (isAtSameSpot ? REPEAT_TIME : REACTION_TIME)
  }
}

const appearances = new WeakMap<Element, number>()

/**
 * Call it when a page, dialog or row has come to its place; as a `ref` it runs when the element is mounted. The time
 * counts from the first frame that shows the element, which a slow phone takes a while to draw.
 */
export function markAppeared(element: Element | null): void {
  if (!element) return
  appearances.set(element, Infinity)
  afterFrame(() => appearances.set(element, performance.now()))
}

function appearedAt(control: Element): number {
  let latest = -Infinity
  for (let element: Element | null = control; element; element = element.parentElement) {
    latest = Math.max(latest, appearances.get(element) ?? -Infinity)
  }
  return latest
}

const CONTROLS = 'a, button, input, label, select, textarea, summary, [role=button], [role^=menuitem]'

/** An icon is part of its button, and a label of its input. */
function controlAt(target: Element): Element {
  const control = target.closest(CONTROLS) ?? target
  return control instanceof HTMLLabelElement ? (control.control ?? control) : control
}

/** A dialog or full-screen page during its exit transition. The keyboard still reaches its focused button. */
const CLOSING = '[data-closed], [inert]'

/** Call it before anything else listens to clicks on the document. */
export function ignoreStrayTaps(): void {
  const isStrayTap = strayTapDetector()
  const isStray = (target: Element, { detail, timeStamp, clientX, clientY }: MouseEvent) => {
    // Keyboards and screen readers click without a finger.
    if (detail === 0) return target.closest(CLOSING) !== null
    const control = controlAt(target)
    return isStrayTap({ time: timeStamp, x: clientX, y: clientY, control, appearedAt: appearedAt(control) })
  }
  const onClick = (event: MouseEvent) => {
    if (!(event.target instanceof Element) || !isStray(event.target, event)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  document.addEventListener('click', onClick, { capture: true })
}
