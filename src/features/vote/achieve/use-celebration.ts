import { useEffect, useRef, useState } from 'react'

import type { VoteAchieve } from '#/models/vote'
import { overlay, show } from '#/navigation'

import type { GoalsReachedProps } from './GoalsReachedDialog'

const goalsReachedDialog = overlay<GoalsReachedProps>('GoalsReachedDialog', () =>
  import('./GoalsReachedDialog').then((module) => module.GoalsReachedDialog),
)

/** Celebrates every milestone once: on opening those that were reached before, then each new one while `isFree`. */
export function useCelebration(total: number, milestones: readonly VoteAchieve[], isFree: boolean): void {
  const celebrated = useRef(new Set<number>())
  const [isCelebrating, setCelebrating] = useState(false)

  useEffect(() => {
    if (!isFree || isCelebrating) return
    const reached = milestones.filter(({ amount }) => amount <= total).sort((a, b) => a.amount - b.amount)
    const fresh = reached.filter(({ id }) => !celebrated.current.has(id))
    if (fresh.length === 0) return
    for (const { id } of fresh) celebrated.current.add(id)
    setCelebrating(true)
    void show(goalsReachedDialog({ reached, fresh })).then(() => setCelebrating(false))
  }, [total, milestones, isFree, isCelebrating])
}
