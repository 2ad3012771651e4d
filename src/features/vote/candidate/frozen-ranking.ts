import { useEffect, useEffectEvent, useRef } from 'react'
import { create } from 'zustand'

import { queryClient } from '#/backend/query-client'
import type { VotePortal } from '#/models/vote'

import { asyncVoteItemListProvider, type VoteItems } from './vote-items'

interface StillRanking {
  readonly voteId: number
  readonly portal: VotePortal
  readonly candidates: VoteItems | undefined
}

interface OwnVotes {
  readonly underWay: StillRanking | undefined
  readonly landed: { readonly voteItemId: number } | undefined
}

const ownVotes = create<OwnVotes>(() => ({ underWay: undefined, landed: undefined }))

/**
 * Keeps a ranking as it is while somebody's own vote in it is under way and celebrated: it lands before their eyes when
 * nothing lies over the page any more. Answers how to let it go on.
 */
export function freezeRanking(voteId: number, portal: VotePortal, voteItemId: number): () => void {
  const shown = queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey)
  // Whoever has voted for a leader before the others came still finds them there.
  const underWay = { voteId, portal, candidates: shown?.isPartial ? undefined : shown }
  ownVotes.setState({ underWay })
  return () => {
    if (ownVotes.getState().underWay !== underWay) return
    ownVotes.setState({ underWay: undefined, landed: { voteItemId } })
  }
}

/** The candidates of a ranking that stands still; undefined while it goes on. */
export const useFrozenRanking = (voteId: number, portal: VotePortal) =>
  ownVotes(({ underWay }) =>
    underWay?.voteId === voteId && underWay.portal === portal ? underWay.candidates : undefined,
  )

/** Runs when a ranking goes on, and whoever was voted for may stand elsewhere. */
export function useOnUnfreeze(onLanded: (voteItemId: number) => void): void {
  const landed = ownVotes((state) => state.landed)
  const known = useRef(landed)
  const tell = useEffectEvent(onLanded)
  useEffect(() => {
    if (landed && landed !== known.current) tell(landed.voteItemId)
    known.current = landed
  }, [landed])
}
