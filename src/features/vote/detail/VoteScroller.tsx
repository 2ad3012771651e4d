import { useEffect, useLayoutEffect, type ReactNode, type Ref } from 'react'

import { queryClient } from '#/backend/query-client'
import { withTimeLimit } from '#/core/time-limit'
import type { VoteModel, VotePortal } from '#/models/vote'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { showLeader } from '../home/featured/featured-votes'
import { showLeaders } from '../lists/vote-list'
import { preloadVotingDialog } from '../voting/show-voting-dialog'
import { useVoteState } from '../vote-state'
import { reloadVote } from './vote-detail'
import { asyncVoteItemListProvider } from './vote-items'

const LONGEST_REFRESH = 8000
/** By then the page stands, and a cheap phone has time for what comes next. */
const PRELOAD_DELAY = 1000

/** Whoever goes back finds on the cards of a vote what its page showed last, and not first what they were read with. */
function tellCards(voteId: number, portal: VotePortal): void {
  const items = queryClient.getQueryData(asyncVoteItemListProvider(voteId, portal).queryKey)
  if (!items) return
  showLeader(voteId, items)
  showLeaders(voteId, items)
}

interface VoteScrollerProps {
  readonly vote: VoteModel
  readonly portal: VotePortal
  readonly ref: Ref<HTMLDivElement>
  readonly children: ReactNode
}

/**
 * The page of a vote, which is read anew when it is pulled down and when the vote begins or ends. While it runs, its
 * dialogs are fetched ahead.
 */
export function VoteScroller({ vote, portal, ref, children }: VoteScrollerProps) {
  const isRunning = useVoteState(vote, () => void reloadVote(vote.id, portal)) === 'active'
  useEffect(() => {
    if (!isRunning) return
    const timer = setTimeout(() => void preloadVotingDialog(), PRELOAD_DELAY)
    return () => clearTimeout(timer)
  }, [isRunning])
  useLayoutEffect(() => () => tellCards(vote.id, portal), [vote.id, portal])
  const refresh = () =>
    withTimeLimit(LONGEST_REFRESH, reloadVote(vote.id, portal), 'The vote was not read in time').catch(() => {})
  return (
    <PullToRefresh ref={ref} onRefresh={refresh}>
      {children}
    </PullToRefresh>
  )
}
