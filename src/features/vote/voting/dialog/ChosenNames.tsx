/*
 * Shows the candidate's name and, if there is one, the group below it, each cut after two lines;
 * the caller decides the layout.
 */
import type { VoteItemModel } from '#/models/vote'

import { candidateNames } from '../../candidate/candidate'

export function ChosenNames({ voteItem, className }: { voteItem: VoteItemModel; className: string }) {
  const { name, group } = candidateNames(voteItem)
  return (
    <p className={className}>
      <span className="line-clamp-2 text-16 font-bold">{name}</span>
      {group && <span className="line-clamp-2 text-12 text-grey-700">{group}</span>}
    </p>
  )
}
