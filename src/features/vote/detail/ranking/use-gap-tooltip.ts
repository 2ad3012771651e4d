import { useCallback, useState } from 'react'

import type { VoteItemModel } from '#/models/vote'

import { findGapTooltipTarget, type GapTooltipTarget } from './ranking'

/** Shows once how close the second is to the first: as soon as there is one, until it has been seen or a search starts. */
export function useGapTooltip(items: readonly VoteItemModel[], isWanted: boolean) {
  const [target, setTarget] = useState<GapTooltipTarget | 'seen'>()
  const finish = useCallback(() => setTarget('seen'), [])
  const found = target === undefined && isWanted ? findGapTooltipTarget(items) : undefined
  if (found) setTarget(found)
  const shown = target === 'seen' ? undefined : target
  if (shown && !isWanted) finish()
  return { target: shown, finish }
}
