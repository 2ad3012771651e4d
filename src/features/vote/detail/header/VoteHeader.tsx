/*
 * Puts a countdown and the rewards below the title and period that VoteAbout renders. The rewards
 * appear only in the portal 'vote' and only if there are some.
 */
import type { VoteModel, VotePortal } from '#/models/vote'

import { CountdownTimer } from '../../countdown/CountdownTimer'
import type { VoteState } from '../../vote-state'
import { VoteAbout } from './VoteAbout'
import { VoteRewards, VoteRewardsSkeleton } from './VoteRewards'

interface VoteHeaderProps {
  readonly vote: VoteModel
  /** False while only the number of rewards is there. */
  readonly isComplete: boolean
  readonly state: VoteState
  readonly portal: VotePortal
}

export function VoteHeader({ vote, isComplete, state, portal }: VoteHeaderProps) {
  // Only an upcoming vote counts down to its start; every other state takes the end. If that date
  // is missing, the countdown is left out.
  const deadline = state === 'upcoming' ? vote.startAt : vote.stopAt
  return (
    <VoteAbout vote={vote}>
      {deadline && <CountdownTimer endTime={deadline} status={state} />}
      {portal === 'vote' && vote.reward && vote.reward.length > 0 && (
        <div className="mt-12 w-full">
          {isComplete ? <VoteRewards rewards={vote.reward} /> : <VoteRewardsSkeleton count={vote.reward.length} />}
        </div>
      )}
    </VoteAbout>
  )
}
