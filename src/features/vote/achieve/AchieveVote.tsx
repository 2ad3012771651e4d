/*
 * Lays out an achievement vote around its single candidate: information and banner, the
 * candidate's row, then the milestone ladder. The candidate's total drives both the ladder and the
 * celebration. A celebration has to wait until the totals refresh reports the page as watched and
 * the user's own voting has finished.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'

import { BannerAdWidget } from '#/features/banner-ads'
import type { VoteItemModel, VoteModel, VotePortal } from '#/models/vote'

import { totalOf } from '../candidate/candidate'
import { VoteAbout } from '../detail/header/VoteAbout'
import { startVotingForMilestone } from '../detail/start-voting'
import { useTotalsRefresh } from '../detail/use-totals-refresh'
import { VoteScroller } from '../detail/VoteScroller'
import { useVoteState } from '../vote-state'
import { ClimbingCandidate } from './ClimbingCandidate'
import { MilestoneLadder } from './MilestoneLadder'
import { fetchVoteAchieveProvider } from './milestones'
import { useCelebration } from './use-celebration'

interface AchieveVoteProps {
  readonly vote: VoteModel
  readonly candidate: VoteItemModel
  readonly portal: VotePortal
}

export function AchieveVote({ vote, candidate, portal }: AchieveVoteProps) {
  const scroller = useRef<HTMLDivElement>(null)
  const [isVoting, setVoting] = useState(false)
  // Until the milestones are loaded this is an empty list, which leaves the ladder's frame blank
  // and gives nothing to celebrate.
  const { data: milestones = [] } = useQuery(fetchVoteAchieveProvider(vote.id))
  const state = useVoteState(vote)
  const total = totalOf(candidate)
  // Voting does not pause the refresh, so the total may pass a milestone while the user is still
  // voting. `isVoting` holds the celebration back during that time.
  const isWatched = useTotalsRefresh({
    voteId: vote.id,
    portal,
    isRunning: state === 'active',
    isPaused: false,
    scroller,
  })
  // After the user's own vote, the milestones wait until its celebration is closed.
  useCelebration(total, milestones, isWatched && !isVoting)

  async function castVote() {
    setVoting(true)
    try {
      await startVotingForMilestone({ vote, voteItem: candidate, portal })
    } finally {
      // In `finally`, because a rejected vote would otherwise leave the flag set and block all
      // later celebrations while this component stays mounted.
      setVoting(false)
    }
  }

  return (
    <VoteScroller vote={vote} portal={portal} ref={scroller}>
      <div className="flex flex-col items-center pt-16">
        <VoteAbout vote={vote} />
        <BannerAdWidget placement="VOTE_DETAIL" className="mt-8 mb-12" />
      </div>
      <ClimbingCandidate item={candidate} canVote={state !== 'end'} onVote={() => void castVote()} />
      <MilestoneLadder milestones={milestones} total={total} />
    </VoteScroller>
  )
}
