import { getLocaleTextFromJson } from '#/l10n'
import type { VotePortal } from '#/models/enumerations'
import type { VoteModel } from '#/models/vote'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { CountdownTimer } from '../../countdown/CountdownTimer'
import { formatVotePeriod } from '#/l10n/vote-period'
import { VoteCommonTitle, VotePeriodLabel } from '#/ui/controls/VoteCommonTitle'
import type { VoteState } from '../vote-detail'
import { VoteRewards } from './VoteRewards'

interface VoteHeaderProps {
  readonly vote: VoteModel
  readonly state: VoteState
  readonly portal: VotePortal
  /** The vote has just started or ended. */
  readonly onTurn: () => void
}

/** What a vote is about, how long it runs and what it brings. */
export function VoteHeader({ vote, state, portal, onTurn }: VoteHeaderProps) {
  const turn = state === 'upcoming' ? vote.startAt : vote.stopAt
  return (
    <>
      {vote.mainImage && (
        <QuorviCachedNetworkImage url={vote.mainImage} fit="fitWidth" className="mb-16 min-h-200 w-full" />
      )}
      <div className="flex w-279 flex-col items-center">
        <VoteCommonTitle title={getLocaleTextFromJson(vote.title)} />
        <div className="mt-12 mb-8 w-full">
          <VotePeriodLabel text={formatVotePeriod(vote.startAt, vote.stopAt)} />
        </div>
        {turn && <CountdownTimer endTime={turn} status={state} onRefresh={onTurn} />}
        {portal === 'vote' && vote.reward && vote.reward.length > 0 && (
          <div className="mt-12 w-full">
            <VoteRewards rewards={vote.reward} />
          </div>
        )}
      </div>
    </>
  )
}
