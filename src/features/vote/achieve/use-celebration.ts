import { useEffect, useEffectEvent, useState } from 'react'

import type { VoteAchieve } from '#/models/vote'
import { overlay, show } from '#/navigation'

import type { GoalsReachedProps } from './GoalsReachedDialog'

const goalsReachedDialog = overlay<GoalsReachedProps>('GoalsReachedDialog', () =>
  import('./GoalsReachedDialog').then((module) => module.GoalsReachedDialog),
)

/** By then the votes that reach a goal have risen before the eyes of whoever watches. */
const CLIMB = 1_200

/** Celebrates every milestone once: on opening those that were reached before, then each new one while `isFree`. */
export function useCelebration(total: number, milestones: readonly VoteAchieve[], isFree: boolean): void {
  const [atOpening] = useState(total)
  /** Up to so many votes all has been celebrated. */
  const [celebrated, setCelebrated] = useState(-1)
  const [isCelebrating, setCelebrating] = useState(false)
  const reached = milestones.filter(({ amount }) => amount <= total).sort((a, b) => a.amount - b.amount)
  const fresh = reached.filter(({ amount }) => amount > celebrated)

  const celebrate = useEffectEvent(async () => {
    setCelebrated(total)
    setCelebrating(true)
    await show(goalsReachedDialog({ reached, fresh }))
    setCelebrating(false)
  })

  const isDue = isFree && !isCelebrating && fresh.length > 0
  const wait = fresh.some(({ amount }) => amount <= atOpening) ? 0 : CLIMB
  useEffect(() => {
    if (!isDue) return
    const timer = setTimeout(() => void celebrate(), wait)
    return () => clearTimeout(timer)
  }, [isDue, wait])
}
