import { useQuery } from '@tanstack/react-query'
import { useEffect, useLayoutEffect } from 'react'

import { queryClient } from '#/backend/query-client'
import type { VotePortal } from '#/models/vote'

import { featuredVote, showLeader } from '../home/featured/featured-votes'
import { showLeaders } from '../lists/vote-list'
import { asyncVoteItemListProvider } from './vote-items'

function tellCards(voteId: number, portal: VotePortal): void {
  const items = queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey)
  if (!items) return
  showLeader(voteId, items)
  showLeaders(voteId, items)
}

/** Whoever goes back finds on the cards of a vote what its page showed last, and not first what they were read with. */
export function useCardsFollow(voteId: number, portal: VotePortal): void {
  const { data: items } = useQuery({ ...asyncVoteItemListProvider(voteId, portal), enabled: false })
  const leaderId = items?.[0]?.id
  useEffect(() => {
    // The home shows a large picture, which then has time to come.
    const shown = featuredVote(voteId)?.voteItem?.[0]
    if (shown && leaderId !== undefined && shown.id !== leaderId) tellCards(voteId, portal)
  }, [voteId, portal, leaderId])
  useLayoutEffect(() => () => tellCards(voteId, portal), [voteId, portal])
}
