/*
 * Checks which URLs `isSafeUrl` accepts. It refuses listed schemes only, so `market:` passes,
 * while capitals, a leading space or a tab must not hide `javascript:`.
 */
import { expect, test } from 'vitest'

import { isSafeUrl } from './index'

test.each([
  ['https://quorvi.test/vote', true],
  ['mailto:help@quorvi.test', true],
  ['market://details?id=quorvi', true],
  ['JavaScript:alert(1)', false],
  [' java\tscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['blob:https://quorvi.test/1', false],
  ['file:///etc/hosts', false],
  ['vote/3', false],
])('the URL %s is safe: %s', (url, isSafe) => {
  expect(isSafeUrl(url)).toBe(isSafe)
})
