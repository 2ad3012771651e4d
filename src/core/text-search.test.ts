/*
 * Checks substring search, search by Korean initials and the splitting of a text into runs, each
 * with small samples and the expected outcome.
 */
import { expect, it } from 'vitest'

import { findMatches, matchesSearchQuery } from './text-search'

it.each([
  ['서하린', '하린', true],
  ['서하린', 'ㅅㅎㄹ', true],
  ['서하린', 'ㅎㄹ', true],
  ['서하린', 'ㅅㄹ', false],
  ['서하린', 'ㅅ하', false], // initials and syllables do not mix
  ['까치 99', 'ㄲㅊ', true],
  ['미나세 히요리', 'ㅁㄴㅅㅎ', true],
  ['미나세 히요리', 'ㅁㄴㅅ ㅎㅇㄹ', true],
  ['Seo Harin', 'HARIN', true],
  ['Seo Harin', '', false],
  ['힣', 'ㅎ', true],
])('%s found by "%s": %s', (text, query, found) => {
  expect(matchesSearchQuery(text, query)).toBe(found)
})

it('finds every match, and the whole text if its initials match', () => {
  // Puts brackets around the matches, so that one string shows both where the text was split and
  // that no character got lost.
  const marked = (text: string, query: string) =>
    findMatches(text, query)
      .map((run) => (run.isMatch ? `[${run.text}]` : run.text))
      .join('')
  expect(marked('Nana and Nabi', 'na')).toBe('[Na][na] and [Na]bi')
  expect(marked('서하린', 'ㅎㄹ')).toBe('[서하린]')
  expect(marked('서하린', '도윤')).toBe('서하린')
})
