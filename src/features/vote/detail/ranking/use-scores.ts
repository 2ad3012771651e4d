import { useUserInfo } from '#/features/account'
import { formatCount } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

import { totalOf } from '../../candidate/candidate'
import { formatVotePercent } from '../../candidate/ranking'
import type { VoteState } from '../../vote-state'

/** Returns the text on a candidate's bar: the share of all votes, or the total of a closed vote. Admins see both. */
export function useScores(totalVotes: number, state: VoteState): (item: VoteItemModel) => string {
  const isAdmin = useUserInfo().data?.isAdmin === true
  return (item) => {
    if (state === 'end') return formatCount(totalOf(item))
    const share = formatVotePercent(totalOf(item), totalVotes)
    return isAdmin ? `${formatCount(totalOf(item))} (${share})` : share
  }
}
