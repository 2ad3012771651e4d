/*
 * Checks which language richAnswer picks. Each answer contains its own code, so the result shows
 * which entry it came from.
 */
import { expect, test } from 'vitest'

import { richAnswer } from './faq'

const answers = { ko: { ops: ['ko'] }, en: { ops: ['en'] }, zh: { ops: ['zh'] }, 'zh-TW': { ops: ['zh-TW'] } }

// The app writes zh_TW where the answers have zh-TW.
test.each([
  ['zh_CN', answers, ['zh']],
  ['zh_TW', answers, ['zh-TW']],
  ['th', answers, ['en']],
  ['th', { ko: answers.ko }, ['ko']],
  ['th', null, undefined],
])('the rich answer for the language %s, out of %o, is %s', (language, answerDelta, expected) => {
  expect(richAnswer({ id: 1, category: null, question: null, answer: null, answerDelta }, language)).toEqual(expected)
})
