import { useRef, type MouseEvent, type PointerEvent } from 'react'

const candidateAt = (target: EventTarget): number =>
  Number((target as Element).closest<HTMLElement>('[data-candidate]')?.dataset.candidate)

/** The tap goes to the candidate that was under the finger at touch start, even if the ranking has moved since. */
export function useSteadyTap(onTap: (voteItemId: number) => void) {
  const touched = useRef(Number.NaN)
  return {
    onPointerDown: ({ target }: PointerEvent) => {
      touched.current = candidateAt(target)
    },
    onClick: ({ target, detail }: MouseEvent) => {
      // A keyboard or a screen reader clicks without a pointer event.
      const id = detail === 0 ? candidateAt(target) : touched.current
      if (!Number.isNaN(id)) onTap(id)
    },
  }
}
