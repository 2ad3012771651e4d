import type { VoteModel, VotePortal } from '#/models/vote'
import { push, voteDetailAchievePage, voteDetailPage } from '#/navigation'

/** An achievement vote has one candidate, who collects votes for milestones. */
export const isAchieveVote = ({ voteCategory }: VoteModel): boolean => voteCategory === 'achieve'

/** Achievement votes have a page of their own. */
export const pageOfVote = (vote: VoteModel, portal: VotePortal = 'vote') =>
  (isAchieveVote(vote) ? voteDetailAchievePage : voteDetailPage)({ voteId: vote.id, portal })

export const openVote = (vote: VoteModel, portal?: VotePortal) => push(pageOfVote(vote, portal))
