import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'

import { RichText } from './RichText'

const embeds = { image: ({ data }: { data: unknown }) => <i>{JSON.stringify(data)}</i> }
const shown = (content: unknown) =>
  renderToStaticMarkup(<RichText content={content} embeds={embeds} />)
    .replaceAll(/<\/?(div|span)[^>]*?>/g, '')
    .replaceAll('&quot;', '"')

test('a stored text is drawn with its things, as letters where it is broken, and never as markup', () => {
  const picture = { insert: { image: 'post/image/1.jpg' } }
  expect(shown([{ insert: 'a' }, picture, { insert: '<b>\n' }])).toBe('a<i>"post/image/1.jpg"</i>&lt;b&gt;\n')
  expect(shown([{ insert: 'a' }, { insert: { constructor: 1 } }, { insert: 'b' }])).toBe('ab')
  expect(shown([{ insert: 'a' }, picture, { retain: 1 }, null, { insert: 'b' }])).toBe('ab')
  expect(shown({ ops: 1 })).toBe('')
})

test('accents without end and endless words keep no reader waiting, and no language loses a sign', () => {
  expect(shown([{ insert: `a${'\u0301'.repeat(90_000)}b` }])).toBe(`a${'\u0301'.repeat(20)}b`)
  expect(shown([{ insert: 'မြန်မာ'.repeat(5_000) }]).split('\u200b')).toHaveLength(31)
  for (const text of ['မြန်မာဘာသာစကား', 'ที่นี่', 'שָׁלוֹם', '👩🏽‍🚀👍🏿', '가'.repeat(999)])
    expect(shown([{ insert: text }])).toBe(text)
})
