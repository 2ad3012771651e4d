/*
 * Derives the state of a vote from its start, its end and the server's time, once or continuously
 * for a component.
 */
import { useEffect, useEffectEvent, useRef } from 'react'

import { serverNow } from '#/backend/server-clock'
import { useServerTime } from '#/backend/use-server-time'
import type { VoteModel } from '#/models/vote'

export type VoteState = 'active' | 'upcoming' | 'end'

/**
 * The start belongs to the vote, the end does not: from 100 to 200, 99 is upcoming, 100 active and
 * 200 ended. Without a start the vote counts as started, without an end it stays active.
 */
export function voteStateOf({ startAt, stopAt }: VoteModel, { micros } = serverNow()): VoteState {
  if (startAt && micros < startAt.micros) return 'upcoming'
  return stopAt && micros >= stopAt.micros ? 'end' : 'active'
}

/** Re-renders the component when the vote starts or ends, and calls `onChange` at that moment. */
export function useVoteState(vote: VoteModel, onChange?: () => void): VoteState {
  const state = voteStateOf(vote, useServerTime([vote.startAt, vote.stopAt]))
  // Starts with the current state, so mounting does not call `onChange`.
  const before = useRef(state)
  // Calls the latest `onChange` without making it a dependency of the effect.
  const notify = useEffectEvent(() => onChange?.())
  useEffect(() => {
    if (before.current !== state) notify()
    before.current = state
  }, [state])
  return state
}
