import type { ReactNode } from 'react'

import { getLocaleTextFromJson } from '#/l10n'
import { formatVotePeriod } from '#/l10n/vote-period'
import type { VoteModel } from '#/models/vote'
import { VoteCommonTitle, VotePeriodLabel } from '#/ui/controls/VoteCommonTitle'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

/** Image, title and period of a vote. */
export const VoteAbout = ({ vote, children }: { vote: VoteModel; children?: ReactNode }) => (
  <>
    {vote.mainImage && (
      <QuorviCachedNetworkImage url={vote.mainImage} fit="fitWidth" className="mb-16 min-h-200 w-full" />
    )}
    <div className="flex w-279 flex-col items-center">
      <VoteCommonTitle title={getLocaleTextFromJson(vote.title)} />
      <div className="mt-12 mb-8 w-full">
        <VotePeriodLabel text={formatVotePeriod(vote.startAt, vote.stopAt)} />
      </div>
      {children}
    </div>
  </>
)
