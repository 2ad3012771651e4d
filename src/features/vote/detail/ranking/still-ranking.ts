import { create } from 'zustand'

import { queryClient } from '#/backend/query-client'
import type { VotePortal } from '#/models/enumerations'
import type { VoteItemModel } from '#/models/vote'

import { asyncVoteItemListProvider } from '../vote-items'

interface Ranking {
  readonly voteId: number
  readonly portal: VotePortal
  readonly items: readonly VoteItemModel[] | undefined
}

const stillRanking = create<{ readonly ranking?: Ranking | undefined }>(() => ({}))

/**
 * Keeps a ranking as it is while somebody's own vote in it is under way and celebrated: it lands before their eyes when
 * nothing lies over the page any more. Answers how to let it go on.
 */
export function holdRanking(voteId: number, portal: VotePortal): () => void {
  const ranking = {
    voteId,
    portal,
    items: queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey),
  }
  stillRanking.setState({ ranking })
  return () => {
    if (stillRanking.getState().ranking === ranking) stillRanking.setState({ ranking: undefined })
  }
}

/** The candidates of a ranking that stands still; undefined while it goes on. */
export const useStillItems = (voteId: number, portal: VotePortal) =>
  stillRanking(({ ranking }) => (ranking?.voteId === voteId && ranking.portal === portal ? ranking.items : undefined))
