/*
 * Checks what the embeds and files of a post accept and display: links, video ids, images, file
 * names, and abbreviated numbers and ages. The tables call plain functions, while previews and
 * video details are fetched through the shared `queryClient` from a test backend that is opened
 * once. Tests that cut the network or fake the clock restore it before the next one runs.
 */
import { expect, test, vi } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend } from '#/backend/testing'
import { setLanguage } from '#/l10n'

import { plainName } from '../PostFiles'
import { isWebPage, linkUrl, linkPreviewProvider, normalizeUrl } from './link-preview'
import { isUploaded } from './PostPicture'
import { extractVideoId, formatVideoAge, formatViews, videoInfoProvider } from './video-info'

const { network } = await openTestBackend()

// Each row has the embed's data, the expected link and whether it opens. The data may be JSON
// text, an object or a bare address. Spaces stay in the link and must not keep it from opening,
// while a `url` that is no string gives an empty link.
test.each([
  ['{"name":null,"url":"quorvi.test/a"}', 'quorvi.test/a', true],
  [{ url: ' https://quorvi.test ' }, ' https://quorvi.test ', true],
  ['https://quorvi.test', 'https://quorvi.test', true],
  ['{"url":"javascript:alert(1)"}', 'javascript:alert(1)', false],
  ['javascript://quorvi.test/%0aalert(1)', 'javascript://quorvi.test/%0aalert(1)', false],
  ['{"url":{"toString":1}}', '', false],
  [7, '', false],
])('%s is the link %s and opens: %s', (data, link, opens) => {
  expect([linkUrl(data), isWebPage(normalizeUrl(link))]).toEqual([link, opens])
})

test('a link preview has the title of the page, or its host if there is none', async () => {
  const preview = (link: string) => queryClient.fetchQuery(linkPreviewProvider(link))
  expect(await preview('tickets.example/dawn-garden')).toMatchObject({ title: '새벽정원 겨울 투어 예매' })
  expect(await preview('elsewhere.example')).toEqual({
    title: 'elsewhere.example',
    description: 'Click to visit the website',
    imageUrl: null,
  })
  // This link has not been fetched before, so no cached preview can answer. The failure must reach
  // the caller, because `LinkCard` shows its message only on an error.
  network.isCut = true
  await expect(preview('quorvi.example')).rejects.toThrow()
  network.isCut = false
})

test.each([
  ['https://youtu.be/quorvi-04?t=3', 'quorvi-04'],
  ['https://www.youtube.com/watch?list=a&v=quorvi-04', 'quorvi-04'],
  ['https://m.youtube.com/shorts/quorvi-04', 'quorvi-04'],
  ['https://www.youtube.com/live/quorvi-04?feature=share', 'quorvi-04'],
  ['https://www.youtube.com/@quorvi/live', null],
  ['https://www.youtube.com/watch', null],
  ['https://www.youtube.com/@quorvi', null],
  ['https://quorvi.test/watch?v=1', null],
  ['quorvi-04', null],
])('%s has the video id %s', (url, id) => {
  expect(extractVideoId(url)).toBe(id)
})

test('a video that the service does not find has fallback texts; views and age are abbreviated', async () => {
  const video = (id: string) => queryClient.fetchQuery(videoInfoProvider(`https://youtu.be/${id}`))
  expect(await video('quorvi-04')).toMatchObject({ channelTitle: 'Quorvi TV', viewCount: expect.any(Number) })
  // The id must stay as written, with `%26` still encoded, and not be split into an id "a" and a
  // parameter `key`.
  expect(await video('a%26key=b')).toMatchObject({ videoId: 'a%26key=b', title: 'YouTube Video' })
  // 12,345 is still written out, 1,260,000 is rounded from 1.26 to 1.3 million, and 3,456,789,012
  // to 3.5 billion.
  expect([999, 12_345, 1_260_000, 3_456_789_012].map(formatViews)).toEqual(['999', '12,345', '1.3M', '3.5B'])
  await setLanguage('ko')
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  // Counts back from the faked time, here in seconds, and converts the result to microseconds.
  const age = (days: number) => formatVideoAge({ micros: (1_700_000_000 - days * 86_400) * 1_000_000, isUtc: true })
  // The values lie on both sides of each limit: 365 days are still 12 months and 30 days are still
  // days. A time in the future, at -1, reads as "just now".
  expect([400, 365, 31, 30, 0.5, -1].map(age)).toEqual([
    '1년 전',
    '12개월 전',
    '1개월 전',
    '30일 전',
    '12시간 전',
    '방금 전',
  ])
  vi.useRealTimers()
})

test('a post shows uploaded images, and none from other servers', () => {
  // The third address has a space before its slashes and the last an unusual scheme; both must
  // still be recognised as foreign.
  const images = ['post/image/1.jpg', 'https://spy.test/1.png', ' //spy.test/1.png', 'data://1']
  expect(images.map(isUploaded)).toEqual([true, false, false, false])
})

test('a file name cannot hide its extension with control characters', () => {
  // U+202E makes the text after it run from right to left, so this name would be displayed as
  // "kpa.jpg".
  expect(plainName('\u202egpj.apk')).toBe('gpj.apk')
})
