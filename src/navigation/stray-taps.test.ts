/*
 * Feeds sequences of taps to the detector and checks after each one whether it is ignored. The
 * cases cover its two rules, double taps across controls and taps on newly appeared controls, and
 * how they interact.
 */
import { expect, test } from 'vitest'

import { strayTapDetector } from './stray-taps'

/** Time, control and whether the tap counts; `x` and `appearedAt` where they matter. */
type Step = readonly [time: number, control: string, counts: boolean, more?: { x?: number; appearedAt?: number }]

// Several cases sit on a limit. With no earlier tap, 1000 - 751 = 249 is below the reaction time
// of 250 and is ignored. After a tap at the same spot the limit is 400, so 1000 - 600 = 400
// counts.
test.each<[title: string, ...steps: Step[]]>([
  ['the second half of a double tap on another control is ignored', [0, 'delete', true], [590, 'confirm', false]],
  ['a later tap at the same spot counts', [0, 'delete', true], [600, 'confirm', true]],
  ['a quick tap elsewhere counts', [0, 'all', true], [150, 'vote', true, { x: 60 }]],
  ['quick taps on one control all count', [0, 'plus', true], [150, 'plus', true], [300, 'plus', true]],
  [
    'an ignored second half extends the pause and is no first half',
    [0, 'delete', true],
    [400, 'confirm', false],
    [800, 'confirm', false],
    [1400, 'confirm', true],
  ],
  ['a tap on what has just appeared is ignored', [1000, 'ok', false, { appearedAt: 751 }]],
  ['a tap of a practised user counts', [0, 'back', true], [1000, 'ok', true, { x: 60, appearedAt: 750 }]],
  ['a late repeat hits nothing new', [0, 'open', true], [1000, 'ok', false, { appearedAt: 601 }]],
  [
    'the click of an input after a tap on its label counts',
    [1000, 'reason', true, { appearedAt: 700 }],
    [1000, 'reason', true, { appearedAt: 700 }],
  ],
  ['a tap on what appeared a while ago counts', [0, 'open', true], [1000, 'ok', true, { appearedAt: 600 }]],
  ['a tap of before the control appeared, handled late, is ignored', [1000, 'ok', false, { appearedAt: 1200 }]],
  [
    'a tap on what has just appeared may be repeated quickly',
    [1000, 'ok', false, { appearedAt: 900 }],
    [1200, 'ok', false, { appearedAt: 900 }],
    [1300, 'ok', true, { appearedAt: 900 }],
  ],
])('%s', (_, ...steps) => {
  // The detector remembers the last tap, so each case needs its own.
  const isStray = strayTapDetector()
  // By default a control has been there forever, which leaves only the double-tap rule to ignore
  // the tap.
  for (const [time, control, counts, { x = 0, appearedAt = -Infinity } = {}] of steps) {
    expect(isStray({ time, x, y: 0, control, appearedAt })).toBe(!counts)
  }
})
