import type { VoteModel, VotePortal } from '#/models/vote'

import { CountdownTimer } from '../../countdown/CountdownTimer'
import type { VoteState } from '../../vote-state'
import { VoteAbout } from './VoteAbout'
import { VoteRewards, VoteRewardsSkeleton } from './VoteRewards'

interface VoteHeaderProps {
  readonly vote: VoteModel
  /** Until then only the number of its rewards is known. */
  readonly isWhole: boolean
  readonly state: VoteState
  readonly portal: VotePortal
}

/** What a vote is about, how long it runs and what it brings. */
export function VoteHeader({ vote, isWhole, state, portal }: VoteHeaderProps) {
  const turn = state === 'upcoming' ? vote.startAt : vote.stopAt
  return (
    <VoteAbout vote={vote}>
      {turn && <CountdownTimer endTime={turn} status={state} />}
      {portal === 'vote' && vote.reward && vote.reward.length > 0 && (
        <div className="mt-12 w-full">
          {isWhole ? <VoteRewards rewards={vote.reward} /> : <VoteRewardsSkeleton count={vote.reward.length} />}
        </div>
      )}
    </VoteAbout>
  )
}
