import type { VoteModel, VotePortal } from '#/models/vote'

import { asyncVoteListProvider } from './vote-list'

const PAGE = 20

/** The charts of pictures and of the week have an area to themselves in the vote portal. */
const isPicChart = ({ voteCategory }: VoteModel) => /image|weekly/i.test(voteCategory ?? '')

/** What runs or is still to come in the area that the person has chosen. */
export function openVotesProvider(portal: VotePortal, area: string) {
  const wantsCharts = area === 'pic-chart'
  if (portal === 'pic' || area === 'all') return asyncVoteListProvider('activeAndUpcoming', area, PAGE)
  return asyncVoteListProvider(
    'activeAndUpcoming',
    wantsCharts ? 'all' : area,
    PAGE,
    (vote) => isPicChart(vote) === wantsCharts,
  )
}
