import type { VotePortal } from '#/models/enumerations'
import type { VoteModel } from '#/models/vote'
import { push, voteDetailAchievePage, voteDetailPage } from '#/navigation'

/** Opens the page of a vote, which is another one for votes that climb from goal to goal. */
export const openVote = ({ id, voteCategory }: VoteModel, portal: VotePortal = 'vote') =>
  push((voteCategory === 'achieve' ? voteDetailAchievePage : voteDetailPage)({ voteId: id, portal }))
