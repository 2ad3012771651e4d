import { useCallback, useEffect, useState } from 'react'

import type { VoteItemModel } from '#/models/vote'

import { findGapTooltipTarget } from '../../candidate/ranking'

const MOVING = 260
const STAYING = 1000

/**
 * Tells once how close the second is to the first, from the moment it is on screen. Meanwhile it goes with the ranking:
 * to whoever is second, with the votes that they lack now. A search ends it.
 */
export function useGapTooltip(items: readonly VoteItemModel[], isWanted: boolean) {
  const [phase, setPhase] = useState<'unseen' | 'seen' | 'leaving' | 'gone'>('unseen')
  const onSeen = useCallback(() => setPhase((before) => (before === 'unseen' ? 'seen' : before)), [])
  useEffect(() => {
    if (phase !== 'seen' && phase !== 'leaving') return
    const [next, wait] = phase === 'seen' ? (['leaving', MOVING + STAYING] as const) : (['gone', MOVING] as const)
    const timer = setTimeout(() => setPhase(next), wait)
    return () => clearTimeout(timer)
  }, [phase])

  if (phase !== 'unseen' && phase !== 'gone' && !isWanted) setPhase('gone')
  const target = isWanted && phase !== 'gone' ? findGapTooltipTarget(items) : undefined
  return target && { ...target, isLeaving: phase === 'leaving', onSeen }
}
