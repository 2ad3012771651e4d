import type { VoteModel, VotePortal } from '#/models/vote'
import { push, voteDetailAchievePage, voteDetailPage } from '#/navigation'

/** Whether a vote climbs from goal to goal. */
export const isAchieveVote = ({ voteCategory }: VoteModel): boolean => voteCategory === 'achieve'

/** Votes for goals have a page of their own. */
export const pageOfVote = (vote: VoteModel, portal: VotePortal = 'vote') =>
  (isAchieveVote(vote) ? voteDetailAchievePage : voteDetailPage)({ voteId: vote.id, portal })

export const openVote = (vote: VoteModel, portal?: VotePortal) => push(pageOfVote(vote, portal))
