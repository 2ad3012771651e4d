import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { VoteAchieve } from '#/models/vote'

async function fetchVoteAchieves(voteId: number): Promise<readonly VoteAchieve[]> {
  const rows = await query((db) =>
    db
      .from('vote_achieve')
      .select('id,vote_id,reward_id,order,amount,reward(*),vote(*)')
      .eq('vote_id', voteId)
      .order('order', { nullsFirst: false }),
  )
  return parseRows(rows, VoteAchieve.fromJson)
}

/** What a vote brings at how many votes, in the order of its milestones. It is asked for until it has come. */
export const fetchVoteAchieveProvider = (voteId: number) =>
  queryOptions({
    queryKey: ['fetchVoteAchieveProvider', voteId],
    queryFn: () => fetchVoteAchieves(voteId),
    retry: true,
    retryDelay: (failures) => Math.min(1_000 * 2 ** failures, 30_000),
  })

/** A rung of the ladder: a milestone, or a number on the way to it. */
interface Tick {
  readonly amount: number
  readonly milestone?: VoteAchieve
}

/** From nothing to the last milestone, with four numbers on the way to each where there is room for them. */
export function buildMilestoneTicks(milestones: readonly VoteAchieve[]): readonly Tick[] {
  const ticks: Tick[] = [{ amount: 0 }]
  for (const milestone of milestones) {
    const before = ticks.at(-1)!.amount
    const step = Math.trunc((milestone.amount - before) / 5)
    if (step > 0) for (const rung of [1, 2, 3, 4]) ticks.push({ amount: before + step * rung })
    ticks.push({ amount: milestone.amount, milestone })
  }
  return ticks
}

/** How far up the ladder a total is: the way from rung to rung is always the same, whatever lies between them. */
export function milestoneProgressPercent(total: number, ticks: readonly Tick[]): number {
  const next = ticks.findIndex(({ amount }) => amount > total)
  if (next === -1) return ticks.length > 1 ? 100 : 0
  if (next === 0) return 0
  const [from, to] = [ticks[next - 1]!.amount, ticks[next]!.amount]
  return ((next - 1 + (total - from) / (to - from)) / (ticks.length - 1)) * 100
}
