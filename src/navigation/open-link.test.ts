/*
 * Pins down which links isExternalLink sends out of the app, judged by scheme and host and never
 * by path.
 */
import { expect, it } from 'vitest'

import { isExternalLink } from './open-link'

it.each([
  ['https://tickets.example/tour', true],
  ['HTTP://Tickets.Example', true],
  ['https://LINK.quorvi.example/vote/detail/1', false],
  ['https://www.quorvi.example/vote/detail/1', false],
  ['https://link.quorvi.example.evil.example/', true],
  ['quorvi://vote/detail/1', false],
  ['market://details?id=quorvi', true],
  ['mailto:help@quorvi.example', true],
  ['/vote/detail/1', false],
  ['https://', false],
])('%s is external: %s', (link, outside) => {
  expect(isExternalLink(link, 'https://link.quorvi.example')).toBe(outside)
})

// These prefixes have no subdomain: cutting off their first label would leave "example" or
// "co.kr", and accept foreign hosts.
it.each([
  ['https://quorvi.example', 'www.quorvi.example', 'www.example'],
  ['https://quorvi.co.kr', 'www.quorvi.co.kr', 'www.co.kr'],
])('the website of %s belongs to the app, a foreign host does not', (prefix, own, foreign) => {
  expect([own, foreign].map((host) => isExternalLink(`https://${host}/vote/detail/1`, prefix))).toEqual([false, true])
})
