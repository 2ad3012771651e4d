import { useRef } from 'react'

/**
 * A text that changes while the keyboard composes a syllable or word breaks it. Returns a function that runs such a change
 * after the composition, and the event handlers for the field.
 */
export function useAfterComposition() {
  /** Undefined: the keyboard composes nothing. */
  const waiting = useRef<Array<() => void>>(undefined)
  const afterComposition = (change: () => void): void => {
    if (waiting.current) waiting.current.push(change)
    else change()
  }
  const onCompositionStart = () => {
    waiting.current = []
  }
  const onCompositionEnd = () => {
    const changes = waiting.current ?? []
    waiting.current = undefined
    for (const change of changes) change()
  }
  return { afterComposition, handlers: { onCompositionStart, onCompositionEnd } }
}
