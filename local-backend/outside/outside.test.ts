import { expect, it } from 'vitest'

import { openTestWorld } from '../testing'

const world = await openTestWorld()
const get = (path: string) => world.fetch(new Request(`http://local${path}`))

it('has a picture for every path that the seeded rows name, in the size asked for', async () => {
  const tables = [
    'artist',
    'artist_group',
    'reward',
    'vote',
    'banner',
    'user_profiles',
    'celeb',
    'gallery',
    'article_image',
  ]
  const found = await Promise.all(
    tables.map((table) =>
      world.database.rows<{ path: string }>(
        `select distinct (regexp_matches(to_jsonb(t)::text, '"([^"]+/[^"]+\\.svg)"', 'g'))[1] as path from ${table} t`,
      ),
    ),
  )
  // A table without any match would skip the loop below and pass unchecked.
  for (const paths of found) expect(paths).not.toHaveLength(0)
  for (const { path } of found.flat()) {
    const answer = await get(`/cdn/${path}?w=80&h=60&q=50`)
    // The path stands on both sides so that a failure names the picture.
    expect([path, answer.status, answer.headers.get('content-type')]).toEqual([path, 200, 'image/svg+xml'])
    expect(await answer.text()).toMatch(/^<svg [^>]*width="80" height="60"/)
  }
  expect((await get('/cdn/missing/1.svg')).status).toBe(404)
})

it('shortens web addresses and nothing else', async () => {
  const shorten = (address: string) => {
    const body = JSON.stringify({ branch_key: 'key', data: { title: 'A vote', $desktop_url: address } })
    return world.fetch(new Request('http://local/outside/links/v1/url', { method: 'POST', body }))
  }
  const long = 'https://quorvi.example/vote/detail/1?from=share&name=%EB%B3%84'
  const { url } = (await (await shorten(long)).json()) as { url: string }
  // The redirect must return the address unchanged, with its query and percent-encoding.
  expect((await world.fetch(new Request(url))).headers.get('location')).toBe(long)
  // Other schemes, a relative path and an empty address are all refused.
  for (const address of ['javascript:alert(1)', 'data:text/html,x', 'vote/detail/1', '']) {
    expect((await shorten(address)).status).toBe(400)
  }
})
