/*
 * Tests the pure functions behind a ranking: shared ranks, the gap tooltip, percentages, sorting
 * and merging new totals. No query cache or backend is needed, since the candidates are built from
 * plain rows.
 */
import { expect, it } from 'vitest'

import { VoteItemModel } from '#/models/vote'

import { compareVoteItems } from './candidate'
import { findGapTooltipTarget, formatVotePercent, rankVoteItems } from './ranking'
import { withTotals } from './vote-items'

const candidate = (id: number, total: number | null) => VoteItemModel.fromJson({ id, vote_id: 1, vote_total: total })

// A tie for first or for second place gives no tooltip target. In the last row null counts as 0,
// so both share rank 1.
it.each([
  [[500, 300, 300, 100], [1, 2, 2, 4], undefined],
  [[500, 500, 100], [1, 1, 3], undefined],
  [[500, 300, 100], [1, 2, 3], { voteItemId: 2, gap: 200 }],
  [[0, null], [1, 1], undefined],
])('totals %j rank %j', (totals, ranks, target) => {
  const items = totals.map((total, index) => candidate(index + 1, total))
  expect(rankVoteItems(items)).toEqual(ranks)
  expect(findGapTooltipTarget(items)).toEqual(target)
})

// 99 of 100,000 is 0.099 percent, whose logarithm rounds down to -2, giving 1 + 2 = 3 decimals.
// For 0.00015 the result would be 5, which is capped at 4 and shows 0.0002.
it.each([
  [0, 100, '—'],
  [5, 0, '—'],
  [375, 1000, '37.50%'],
  [1, 1000, '0.10%'],
  [99, 100_000, '0.099%'],
  [3, 2_000_000, '0.0002%'],
  [1, 2_000_000, '<0.0001%'],
])('%i of %i votes are %s', (total, sum, share) => expect(formatVotePercent(total, sum)).toBe(share))

it('sorts by the new totals and keeps the identity of unchanged rows', () => {
  const items = [candidate(3, 9), candidate(1, 5), candidate(2, 5), candidate(4, null)]
  expect(items.toReversed().sort(compareVoteItems)).toEqual(items)
  const known = { items, totalVotes: 19, isPartial: false }
  // Id 77 is not in the list and is ignored, while id 4 is missing from the map and keeps null.
  // The sum becomes 12 + 9 + 5 + 0 = 26.
  const refreshed = withTotals(
    known,
    new Map([
      [3, 9],
      [1, 5],
      [2, 12],
      [77, 50],
    ]),
  )
  expect(refreshed.items.map((item) => [item.id, item.voteTotal])).toEqual([
    [2, 12],
    [3, 9],
    [1, 5],
    [4, null],
  ])
  expect(refreshed.totalVotes).toBe(26)
  expect(refreshed.items.slice(1)).toEqual([items[0], items[1], items[3]])
  expect(refreshed.items[1]).toBe(items[0])
  expect(
    withTotals(
      known,
      new Map([
        [3, 9],
        [4, 0],
      ]),
    ),
  ).toBe(known)
})
