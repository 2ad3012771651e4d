import { useEffect, useEffectEvent, useRef } from 'react'

import { serverNow } from '#/backend/server-clock'
import { useServerTime } from '#/backend/use-server-time'
import type { VoteModel } from '#/models/vote'

export type VoteState = 'active' | 'upcoming' | 'end'

/** Whether a vote runs, is over or still to come. */
export function voteStateOf({ startAt, stopAt }: VoteModel, { micros } = serverNow()): VoteState {
  if (startAt && micros < startAt.micros) return 'upcoming'
  return stopAt && micros >= stopAt.micros ? 'end' : 'active'
}

/** The same for a vote on screen, which turns when it begins and when it ends; `onTurn` runs at that moment. */
export function useVoteState(vote: VoteModel, onTurn?: () => void): VoteState {
  const state = voteStateOf(vote, useServerTime([vote.startAt, vote.stopAt]))
  const before = useRef(state)
  const tell = useEffectEvent(() => onTurn?.())
  useEffect(() => {
    if (before.current !== state) tell()
    before.current = state
  }, [state])
  return state
}
