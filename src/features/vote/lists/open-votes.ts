import type { VoteModel, VotePortal } from '#/models/vote'

import { asyncVoteListProvider } from './vote-list'

const PAGE = 20

/** Image and weekly charts have their own area in the vote portal. */
const isPicChart = ({ voteCategory }: VoteModel) => /image|weekly/i.test(voteCategory ?? '')

/** Running and upcoming votes of an area. */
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
