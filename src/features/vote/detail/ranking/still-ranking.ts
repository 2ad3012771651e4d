import { useEffect, useEffectEvent, useRef } from 'react'
import { create } from 'zustand'

import { queryClient } from '#/backend/query-client'
import type { VoteItemModel, VotePortal } from '#/models/vote'

import type { Ballot } from '../../voting/ballot'
import { asyncVoteItemListProvider } from '../vote-items'

interface StillRanking {
  readonly ballot: Ballot
  readonly items: readonly VoteItemModel[] | undefined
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
export function holdRanking(ballot: Ballot): () => void {
  const { queryKey } = asyncVoteItemListProvider(ballot.vote.id, ballot.portal)
  const underWay = { ballot, items: queryClient.getQueryData(queryKey) }
  ownVotes.setState({ underWay })
  return () => {
    if (ownVotes.getState().underWay !== underWay) return
    ownVotes.setState({ underWay: undefined, landed: { voteItemId: ballot.voteItem.id } })
  }
}

/** The candidates of a ranking that stands still; undefined while it goes on. */
export const useStillItems = (voteId: number, portal: VotePortal) =>
  ownVotes(({ underWay }) =>
    underWay?.ballot.vote.id === voteId && underWay.ballot.portal === portal ? underWay.items : undefined,
  )

/** Runs when a ranking goes on, and whoever was voted for may stand elsewhere. */
export function useLanding(onLanded: (voteItemId: number) => void): void {
  const landed = ownVotes((state) => state.landed)
  const known = useRef(landed)
  const tell = useEffectEvent(onLanded)
  useEffect(() => {
    if (landed && landed !== known.current) tell(landed.voteItemId)
    known.current = landed
  }, [landed])
}
