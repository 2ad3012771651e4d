/*
 * Checks artist requests, input validation, nicknames, moderation, link previews and two fake
 * services against one test world. The tests share its database and the client `rich`, so rows
 * written by one test are still there for the next.
 */
import { randomUUID } from 'node:crypto'

import { expect, it } from 'vitest'

import configuration from '../../config/local.json'
import { users } from '../seed/users'
import { clientOf, invoke, openTestWorld } from '../testing'

const world = await openTestWorld()
const rich = await clientOf(world, 'rich@fans.test')

it('accepts a request for an artist once, and twenty requests a day', async () => {
  const request = { vote_id: 1, artist_id: 20 }
  // Either of the two parallel requests may win, so the expected responses are compared without
  // regard to their order.
  const responses = await Promise.all([1, 2].map(() => invoke(rich, 'artist-request-add', request)))
  expect(responses).toEqual(
    expect.arrayContaining([
      { status: 200, body: { success: true, data: expect.objectContaining({ ...request, status: 'pending' }) } },
      { status: 409, body: { success: false, error: expect.objectContaining({ code: 'ALREADY_REQUESTED' }) } },
    ]),
  )
  // Refused before the insert, so it does not use up one of the twenty requests.
  const unknown = await invoke(rich, 'artist-request-add', { vote_id: 1, artist_id: 0 })
  expect(unknown.body.error.code).toBe('ARTIST_NOT_FOUND')
  const others = Array.from({ length: 30 }, (_, at) =>
    invoke(rich, 'artist-request-add', { vote_id: 2, artist_id: at + 1 }),
  )
  // The request for vote 1 already counts, so 19 of these 30 succeed and 11 are refused: 1 + 19 =
  // 20.
  expect((await Promise.all(others)).filter(({ status }) => status === 200)).toHaveLength(19)
})

it('rejects values that the database cannot store', async () => {
  const claim = { platform: 'android', placement_id: 'unit', client_request_id: randomUUID() }
  // PostgreSQL text cannot hold the character `\0`, and "first" is not a UUID. Both must be
  // refused as bad input with 400 instead of failing in the database.
  const calls: Array<[name: string, body: object]> = [
    ['ad-reward-claim', { ...claim, client_request_id: 'first' }],
    ['register-push-token', { platform: 'android', token: '\0' }],
    ['register-push-token', { platform: 'android', token: 'token', device_locale: '\0' }],
    ['goonghap', { goonghap_id: '\0' }],
    ['goonghap-i18n', { goonghap_id: '\0', language: 'en' }],
    ['open-goonghap', { userId: users.rich.id, goonghapId: '\0' }],
  ]
  // The name is compared along with the status, so that a failure shows which function caused it.
  for (const [name, body] of calls) expect([name, (await invoke(rich, name, body)).status]).toEqual([name, 400])
})

it('gives a nickname to only one of the users who choose it concurrently', async () => {
  const clients = await Promise.all(['rich', 'poor', 'mika'].map((name) => clientOf(world, `${name}@fans.test`)))
  const names = Array.from({ length: 20 }, (_, at) => `첫눈${at}`)
  // Repeated with twenty different names, because a race may not show in a single round.
  for (const nickname of names) {
    const responses = await Promise.all(clients.map((client) => invoke(client, 'update-nickname', { nickname })))
    expect(responses.filter(({ status }) => status === 200)).toHaveLength(1)
  }
})

it('flags forbidden texts, and previews the web pages that it has', async () => {
  // The second text contains the flagged word with an ending attached, so the match must not need
  // a whole word.
  const flags = await Promise.all(
    ['좋은 하루', '금칙어입니다'].map((text) => invoke(rich, 'openai-moderation', { text })),
  )
  expect(flags.map(({ body }) => body.data.flagged)).toEqual([false, true])
  const preview = await invoke(rich, 'link-preview', { url: 'https://tickets.example/dawn-garden' })
  expect(preview.body.title).toBe('새벽정원 겨울 투어 예매')
  // Fetching the image shows that its path was made into a full URL that this world serves.
  expect((await world.fetch(new Request(preview.body.image))).status).toBe(200)
  // The first URL has a scheme other than HTTP and gets 400; the second is valid but has no page,
  // and gets 502.
  const others = ['file:///etc/passwd', 'https://elsewhere.example/'].map((url) =>
    invoke(rich, 'link-preview', { url }),
  )
  expect((await Promise.all(others)).map(({ status }) => status)).toEqual([400, 502])
})

it('fakes the translation and the video service', async () => {
  const { deepl, youtube } = configuration.api_keys
  const translate = (key: string) =>
    world.fetch(
      new Request('http://local/fakes/translation/v2/translate', {
        method: 'POST',
        headers: { authorization: `DeepL-Auth-Key ${key}` },
        body: JSON.stringify({ text: ['안녕'], source_lang: 'ko', target_lang: 'en' }),
      }),
    )
  expect(await (await translate(deepl)).json()).toEqual({ translations: [{ text: '[en] 안녕' }] })
  expect((await translate('another')).status).toBe(403)
  const videos = `http://local/fakes/videos/youtube/v3/videos?part=snippet,statistics&id=quorvi-04&key=${youtube}`
  const { items } = await (await world.fetch(new Request(videos))).json()
  // The view count must be a string of digits, not a number.
  expect(items).toMatchObject([
    { snippet: { channelTitle: 'Quorvi TV' }, statistics: { viewCount: expect.stringMatching(/^\d+$/) } },
  ])
})
