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

/** The milestones of a vote in order. Retries with exponential back-off until it succeeds. */
export const fetchVoteAchieveProvider = (voteId: number) =>
  queryOptions({
    queryKey: ['fetchVoteAchieveProvider', voteId],
    queryFn: () => fetchVoteAchieves(voteId),
    retry: true,
    retryDelay: (failures) => Math.min(1_000 * 2 ** failures, 30_000),
  })

/** A mark of the ladder: a milestone, or a number between two of them. */
interface Tick {
  readonly amount: number
  readonly milestone?: VoteAchieve
}

/** Starts at 0 and adds four evenly spaced ticks before each milestone, if the amounts are at least 5 apart. */
export function buildMilestoneTicks(milestones: readonly VoteAchieve[]): readonly Tick[] {
  const ticks: Tick[] = [{ amount: 0 }]
  for (const milestone of milestones) {
    const before = ticks.at(-1)!.amount
    const step = Math.trunc((milestone.amount - before) / 5)
    if (step > 0) for (const tick of [1, 2, 3, 4]) ticks.push({ amount: before + step * tick })
    ticks.push({ amount: milestone.amount, milestone })
  }
  return ticks
}

/** Returns the height of the bar in percent. All ticks are the same distance apart, whatever their amounts. */
export function milestoneProgressPercent(total: number, ticks: readonly Tick[]): number {
  const next = ticks.findIndex(({ amount }) => amount > total)
  if (next === -1) return ticks.length > 1 ? 100 : 0
  if (next === 0) return 0
  const [from, to] = [ticks[next - 1]!.amount, ticks[next]!.amount]
  return ((next - 1 + (total - from) / (to - from)) / (ticks.length - 1)) * 100
}
