import { useEffect, type ReactNode, type Ref } from 'react'

import { queryClient } from '#/backend/query-client'
import { withTimeout } from '#/core/timeout'
import { walletSummaryProvider } from '#/features/wallet'
import { useTexts } from '#/l10n'
import type { VoteModel, VotePortal } from '#/models/vote'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { reloadVote } from '../vote-detail'
import { useVoteState } from '../vote-state'
import { preloadVotingDialog } from '../voting/show-voting-dialog'

const REFRESH_TIMEOUT = 8000
/** By then the page stands, and a cheap phone has time for what comes next. */
const PRELOAD_DELAY = 1000

interface VoteScrollerProps {
  readonly vote: VoteModel
  readonly portal: VotePortal
  readonly ref: Ref<HTMLDivElement>
  readonly children: ReactNode
}

/**
 * The page of a vote, which is read anew when it is pulled down and when the vote begins or ends. While it runs, its
 * dialogs are fetched ahead, and what the person can vote with.
 */
export function VoteScroller({ vote, portal, ref, children }: VoteScrollerProps) {
  const t = useTexts()
  const isRunning = useVoteState(vote, () => void reloadVote(vote.id, portal)) === 'active'
  useEffect(() => {
    if (!isRunning) return
    const timer = setTimeout(() => {
      void preloadVotingDialog()
      void queryClient.prefetchQuery(walletSummaryProvider())
    }, PRELOAD_DELAY)
    return () => clearTimeout(timer)
  }, [isRunning])

  async function refresh() {
    const reading = reloadVote(vote.id, portal)
    // What takes longer still shows when it comes.
    const isRead = await withTimeout(REFRESH_TIMEOUT, reading, 'The vote was not read in time').catch(() => true)
    if (!isRead) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }

  return (
    <PullToRefresh ref={ref} onRefresh={refresh}>
      {children}
    </PullToRefresh>
  )
}
