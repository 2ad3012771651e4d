/*
 * Renders contents to static markup and compares it as a string, after `shown` has removed the div
 * and span tags and turned the escaped quotes back. The pieces of a long text are checked on
 * `splitText` itself.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'

import { splitText } from './LongText'
import { RichText } from './RichText'

const embeds = { image: ({ data }: { data: unknown }) => <i>{JSON.stringify(data)}</i> }
const shown = (content: unknown) =>
  renderToStaticMarkup(<RichText content={content} embeds={embeds} />)
    .replaceAll(/<\/?(div|span)[^>]*?>/g, '')
    .replaceAll('&quot;', '"')

test('renders a stored text with its embeds, as plain text if it is invalid, and never as HTML', () => {
  const picture = { insert: { image: 'post/image/1.jpg' } }
  expect(shown([{ insert: 'a' }, picture, { insert: '<b>\n' }])).toBe('a<i>"post/image/1.jpg"</i>&lt;b&gt;\n')
  // `constructor` is no key of `embeds`, but plain objects inherit a property of that name, so a
  // mere lookup would find a function to render.
  expect(shown([{ insert: 'a' }, { insert: { constructor: 1 } }, { insert: 'b' }])).toBe('ab')
  // One invalid operation makes the whole content plain text, so the picture before it is dropped
  // too.
  expect(shown([{ insert: 'a' }, picture, { retain: 1 }, null, { insert: 'b' }])).toBe('ab')
  expect(shown({ ops: 1 })).toBe('')
})

test('splits a long text after spaces or between graphemes, and limits the accents on a letter', () => {
  expect(shown([{ insert: `a${'\u0301'.repeat(90_000)}b` }])).toBe(`a${'\u0301'.repeat(20)}b`)
  for (const text of ['မြန်မာဘာသာစကား', 'ที่นี่', 'שָׁלוֹם', '👩🏽‍🚀👍🏿', '가'.repeat(1_000)])
    expect(shown([{ insert: text }])).toBe(text)

  const letters = ['가', '한'.normalize('NFD'), 'က္ကြို့', 'ক্ষ্মি', '🇰🇷', '👩🏽‍❤️‍💋‍👨🏾', '🏴󠁧󠁢󠁥󠁮󠁧󠁿', '1️⃣']
  for (const unit of ['첫눈이 오던 날 ', ...letters]) {
    const text = unit.repeat(3_000)
    const pieces = splitText(text)
    expect([unit, pieces.join('') === text, pieces.length > 2]).toEqual([unit, true, true])
    // A length that is no multiple of the unit's would mean a cut inside a unit.
    expect(pieces.filter((piece) => piece.length % unit.length > 0)).toEqual([])
  }
})
