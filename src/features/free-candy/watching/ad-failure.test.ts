/*
 * Checks which errors count as a mere lack of ads, by error class, AdMob code and message.
 */
import { expect, test } from 'vitest'

import { TimeoutError } from '#/core/timeout'
import { AdError } from '#/platform/adverts'

import { isIgnorableAdError } from './ad-failure'

// Codes count only for AdMob while loading; elsewhere the message decides, in any letter case. The
// TypeError fails despite "no fill", because its class is checked first.
test.each([
  ['admob', new AdError('load', 'nothing', 3), true],
  ['admob', new AdError('load', 'broken', 0), false],
  ['admob', new AdError('show', 'shown before', 1), false],
  ['pangle', new AdError('load', 'broken', 3), false],
  ['tapjoy', new AdError('load', 'NETWORK ERROR occurred'), true],
  ['pangle', new TimeoutError('광고 로드 시간 초과'), true],
  ['admob', new TypeError('no fill'), false],
] as const)('%s: "%s" only means that there is no ad now: %s', (network, error, isIgnorable) => {
  expect(isIgnorableAdError(network, error)).toBe(isIgnorable)
})
