import { useEffect, useEffectEvent, useState } from 'react'

import type { VoteAchieve } from '#/models/vote'
import { overlay, show } from '#/navigation'

import type { MilestonesReachedProps } from './MilestonesReachedDialog'

const milestonesReachedDialog = overlay<MilestonesReachedProps>('MilestonesReachedDialog', () =>
  import('./MilestonesReachedDialog').then((module) => module.MilestonesReachedDialog),
)

/** In milliseconds. By then the bar has reached the milestone on screen. */
const CLIMB_DURATION = 1_200

/** Celebrates every milestone once: the reached ones when the page opens, later ones as soon as `isFree`. */
export function useCelebration(total: number, milestones: readonly VoteAchieve[], isFree: boolean): void {
  const [atOpening] = useState(total)
  /** All milestones up to this number of votes have been celebrated. */
  const [celebrated, setCelebrated] = useState(-1)
  const [isCelebrating, setCelebrating] = useState(false)
  const reached = milestones.filter(({ amount }) => amount <= total).sort((a, b) => a.amount - b.amount)
  const fresh = reached.filter(({ amount }) => amount > celebrated)

  const celebrate = useEffectEvent(async () => {
    setCelebrated(total)
    setCelebrating(true)
    await show(milestonesReachedDialog({ reached, fresh }))
    setCelebrating(false)
  })

  const isDue = isFree && !isCelebrating && fresh.length > 0
  const delay = fresh.some(({ amount }) => amount <= atOpening) ? 0 : CLIMB_DURATION
  useEffect(() => {
    if (!isDue) return
    const timer = setTimeout(() => void celebrate(), delay)
    return () => clearTimeout(timer)
  }, [isDue, delay])
}
