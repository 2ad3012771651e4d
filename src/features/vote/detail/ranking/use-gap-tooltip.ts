import { useCallback, useEffect, useState } from 'react'

import type { VoteItemModel } from '#/models/vote'

import { findGapTooltipTarget } from '../../candidate/ranking'

/** In milliseconds. */
const TRANSITION = 260
const VISIBLE = 1000

/**
 * Shows once how many votes the second candidate is behind the first, as soon as that row is visible. Follows the ranking
 * while it is shown. A search closes it.
 */
export function useGapTooltip(items: readonly VoteItemModel[], isWanted: boolean) {
  const [phase, setPhase] = useState<'unseen' | 'seen' | 'leaving' | 'gone'>('unseen')
  const onSeen = useCallback(() => setPhase((before) => (before === 'unseen' ? 'seen' : before)), [])
  useEffect(() => {
    if (phase !== 'seen' && phase !== 'leaving') return
    const [next, delay] =
      phase === 'seen' ? (['leaving', TRANSITION + VISIBLE] as const) : (['gone', TRANSITION] as const)
    const timer = setTimeout(() => setPhase(next), delay)
    return () => clearTimeout(timer)
  }, [phase])

  if (phase !== 'unseen' && phase !== 'gone' && !isWanted) setPhase('gone')
  const target = isWanted && phase !== 'gone' ? findGapTooltipTarget(items) : undefined
  return target && { ...target, isLeaving: phase === 'leaving', onSeen }
}
