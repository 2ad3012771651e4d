/*
 * Checks the pure functions behind the ranking: ranks and the gap to the first, the text of a
 * share, the merging of new totals and the search.
 */
import { expect, it } from 'vitest'

import { VoteItemModel } from '#/models/vote'

import { compareVoteItems } from '../../candidate/candidate'
import { findGapTooltipTarget, formatVotePercent, matchesVoteItemQuery, rankVoteItems } from './ranking'
import { withTotals } from './vote-items'

const group = { id: 5, name: { ko: '새벽정원', en: 'Dawn Garden' } }
const candidate = (id: number, total: number | null, rest: object = {}) =>
  VoteItemModel.fromJson({ id, vote_id: 1, vote_total: total, ...rest })

// Tied totals share a rank and the next one skips: after 1, 2, 2 comes 4. Only the third case has
// a gap target, 500 - 300 = 200, because there nobody shares the first or second rank. A total of
// null ranks like 0.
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

// Small shares get more decimals: 3 of 2,000,000 are 0.00015%, rounded to 0.0002%. A single vote
// of these is 0.00005%, which is shown as a limit instead of a rounded number.
it.each([
  [0, 100, '—'],
  [5, 0, '—'],
  [375, 1000, '37.50%'],
  [1, 1000, '0.10%'],
  [99, 100_000, '0.099%'],
  [3, 2_000_000, '0.0002%'],
  [1, 2_000_000, '<0.0001%'],
])('%i of %i votes are %s', (total, sum, share) => expect(formatVotePercent(total, sum)).toBe(share))

it('puts new totals into order and leaves every other row as it is', () => {
  const items = [candidate(3, 9), candidate(1, 5), candidate(2, 5), candidate(4, null)]
  // Sorting the reversed list proves that the order comes from the comparison: of the two
  // candidates with 5 votes, id 1 goes first, and null goes last.
  expect(items.toReversed().sort(compareVoteItems)).toEqual(items)
  // Id 77 is not in the list and must not be added. Id 4 has no new total and keeps its null.
  const refreshed = withTotals(
    items,
    new Map([
      [3, 9],
      [1, 5],
      [2, 12],
      [77, 50],
    ]),
  )!
  expect(refreshed.map((item) => [item.id, item.voteTotal])).toEqual([
    [2, 12],
    [3, 9],
    [1, 5],
    [4, null],
  ])
  expect(refreshed.slice(1)).toEqual([items[0], items[1], items[3]])
  // The identical object is required, not just an equal one, since the memoized rows compare their
  // `item` by reference.
  expect(refreshed[1]).toBe(items[0])
  // Here 9 is the old total and 0 counts the same as null, so nothing has changed and there is no
  // new list.
  expect(
    withTotals(
      items,
      new Map([
        [3, 9],
        [4, 0],
      ]),
    ),
  ).toBeUndefined()
})

it('finds a candidate by artist, group and initials, but not by the name behind the artist 0', () => {
  const artist = { id: 8, name: { ko: '한이솔', en: 'Han Isol' }, artist_group: group }
  const singer = candidate(1, 1, { artist })
  const team = candidate(2, 1, { artist: { id: 0, name: { ko: '없음' } }, artist_group: group })
  const found = (query: string) =>
    [singer, team].filter((item) => matchesVoteItemQuery(item, query)).map(({ id }) => id)
  // These are the first consonants of the artist's three syllables. The two in the later query
  // begin the name of the group, which both candidates share.
  expect(found('ㅎㅇㅅ')).toEqual([1])
  expect(found('isol')).toEqual([1])
  expect(found('ㅅㅂ')).toEqual([1, 2])
  expect(found('garden')).toEqual([1, 2])
  expect(found('없음')).toEqual([])
})
