/*
 * Checks how milestone amounts become the ticks of the ladder and how a vote total becomes the
 * height of the bar.
 */
import { expect, test } from 'vitest'

import type { VoteAchieve } from '#/models/vote'

import { buildMilestoneTicks, milestoneProgressPercent } from './milestones'

/**
 * The cast suffices because building the ticks reads nothing but `amount` from a milestone.
 */
const ladder = (...amounts: readonly number[]) =>
  buildMilestoneTicks(amounts.map((amount) => ({ amount }) as VoteAchieve))

test('adds four ticks before each milestone, if the amounts allow it', () => {
  // For 7 the step is truncated to 1, which leaves a wider last gap. In 3, 5, 5 each gap is below
  // 5, so nothing is added.
  const cases = [
    [
      [1_000, 2_500],
      [0, 200, 400, 600, 800, 1_000, 1_300, 1_600, 1_900, 2_200, 2_500],
    ],
    [[7], [0, 1, 2, 3, 4, 7]],
    [
      [3, 5, 5],
      [0, 3, 5, 5],
    ],
    [[], [0]],
  ] as const
  for (const [milestones, ticks] of cases) {
    expect(ladder(...milestones).map(({ amount }) => amount)).toEqual(ticks)
    // Ticks in between have no milestone and drop out, so this shows that each milestone keeps its
    // own tick, duplicates included.
    expect(ladder(...milestones).flatMap(({ milestone }) => milestone?.amount ?? [])).toEqual(milestones)
  }
})

test('the bar reaches a tick exactly at its amount', () => {
  const cases = [
    [500, 50],
    [200, 20],
    [1_000, 100],
    [9_999, 100],
    [0, 0],
  ] as const
  for (const [total, percent] of cases) expect(milestoneProgressPercent(total, ladder(1_000))).toBe(percent)
  // Between the ticks 3 and 5 a total of 4 is halfway: 1.5 of the 3 steps, hence 50%.
  expect(milestoneProgressPercent(4, ladder(3, 5, 5))).toBe(50)
  expect(milestoneProgressPercent(10, ladder())).toBe(0)
})
