import { useEffect, useEffectEvent, useRef } from 'react'
import { create } from 'zustand'

import { queryClient } from '#/backend/query-client'
import type { VotePortal } from '#/models/vote'

import { asyncVoteItemListProvider, type VoteItems } from './vote-items'

interface FrozenRanking {
  readonly voteId: number
  readonly portal: VotePortal
  readonly candidates: VoteItems | undefined
}

interface OwnVotes {
  readonly frozen: FrozenRanking | undefined
  readonly lastVote: { readonly voteItemId: number } | undefined
}

const ownVotes = create<OwnVotes>(() => ({ frozen: undefined, lastVote: undefined }))

/**
 * Freezes a ranking while the user's own vote is sent and celebrated, so that its effect is visible when the dialogs have
 * closed. Returns a function that unfreezes it.
 */
export function freezeRanking(voteId: number, portal: VotePortal, voteItemId: number): () => void {
  const shown = queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey)
  // A partial ranking is not frozen: the other candidates are still loading.
  const frozen = { voteId, portal, candidates: shown?.isPartial ? undefined : shown }
  ownVotes.setState({ frozen })
  return () => {
    if (ownVotes.getState().frozen !== frozen) return
    ownVotes.setState({ frozen: undefined, lastVote: { voteItemId } })
  }
}

/** Returns the frozen candidates, or undefined if the ranking is not frozen. */
export const useFrozenRanking = (voteId: number, portal: VotePortal) =>
  ownVotes(({ frozen }) => (frozen?.voteId === voteId && frozen.portal === portal ? frozen.candidates : undefined))

/** Runs after the ranking is unfrozen, with the candidate that the user has voted for. */
export function useOnUnfreeze(onUnfreeze: (voteItemId: number) => void): void {
  const lastVote = ownVotes((state) => state.lastVote)
  const previous = useRef(lastVote)
  const notify = useEffectEvent(onUnfreeze)
  useEffect(() => {
    if (lastVote && lastVote !== previous.current) notify(lastVote.voteItemId)
    previous.current = lastVote
  }, [lastVote])
}
