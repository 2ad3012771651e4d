import { useRef, type MouseEvent, type PointerEvent } from 'react'

const candidateAt = (target: EventTarget): number =>
  Number((target as Element).closest<HTMLElement>('[data-candidate]')?.dataset.candidate)

/** A tap is meant for whoever was there when the finger came down, also when the ranking has moved on meanwhile. */
export function useSteadyTap(onTap: (voteItemId: number) => void) {
  const touched = useRef(Number.NaN)
  return {
    onPointerDown: ({ target }: PointerEvent) => {
      touched.current = candidateAt(target)
    },
    onClick: ({ target, detail }: MouseEvent) => {
      // Keys and screen readers click without a finger.
      const id = detail === 0 ? candidateAt(target) : touched.current
      if (!Number.isNaN(id)) onTap(id)
    },
  }
}
