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

/** In milliseconds. */
const REFRESH_TIMEOUT = 8000
/** In milliseconds. By then a low-end phone has rendered the page. */
const PRELOAD_DELAY = 1000

interface VoteScrollerProps {
  readonly vote: VoteModel
  readonly portal: VotePortal
  readonly ref: Ref<HTMLDivElement>
  readonly children: ReactNode
}

/**
 * The scroll container of a vote's page. Refetches on pull to refresh and when the vote starts or ends. Preloads the voting
 * dialog and the wallet while the vote runs.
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
    const request = reloadVote(vote.id, portal)
    // After the timeout the refetch goes on, and its result is shown.
    const isLoaded = await withTimeout(REFRESH_TIMEOUT, request, 'Reloading the vote timed out').catch(() => true)
    if (!isLoaded) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }

  return (
    <PullToRefresh ref={ref} onRefresh={refresh}>
      {children}
    </PullToRefresh>
  )
}
