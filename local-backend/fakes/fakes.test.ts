/*
 * Tests the fake CDN, object store and link service through HTTP requests to one test world. The
 * tests share that world and its database, so an object stored by one request is there for the
 * later ones. The bucket test depends on this order: refused uploads first, then a successful one,
 * then the attempt to replace it.
 */
import { expect, it } from 'vitest'

import { openTestWorld } from '../testing'
import { signatureOf } from './bucket/signature'

const world = await openTestWorld()
const get = (path: string) => world.fetch(new Request(`http://local${path}`))

it('serves an image for every path in the seeded rows, in the requested size', async () => {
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
  // Searches each row as JSON text, so a path is found in whichever column or nested value it is.
  // The flag `g` gives a row for each match, not just the first.
  const found = await Promise.all(
    tables.map((table) =>
      world.database.rows<{ path: string }>(
        `select distinct (regexp_matches(to_jsonb(t)::text, '"([^"]+/[^"]+\\.svg)"', 'g'))[1] as path from ${table} t`,
      ),
    ),
  )
  // Without this check, a table without paths would pass the loop below unnoticed.
  for (const paths of found) expect(paths).not.toHaveLength(0)
  for (const { path } of found.flat()) {
    const response = await get(`/cdn/${path}?w=80&h=60&q=50`)
    // The path is part of the comparison so that a failure shows which image is wrong.
    expect([path, response.status, response.headers.get('content-type')]).toEqual([path, 200, 'image/svg+xml'])
    expect(await response.text()).toMatch(/^<svg [^>]*width="80" height="60"/)
  }
  expect((await get('/cdn/missing/1.svg')).status).toBe(404)
})

it('stores new objects for posts that are signed with our key, and serves them', async () => {
  // The example of the object store's own documentation.
  const example = {
    date: 'Fri, 24 May 2013 00:00:00 GMT',
    host: 'examplebucket.s3.amazonaws.com',
    'x-amz-content-sha256': '44ce7dd67c959e0d3524ffac1771dfbba87d2b6b4b4e99e42034a8b803f8b072',
    'x-amz-date': '20130524T000000Z',
    'x-amz-storage-class': 'REDUCED_REDUNDANCY',
  }
  const sign = (path: string, headers: Record<string, string>, scope: string, secret: string) =>
    signatureOf(
      { method: 'PUT', path, headers: new Headers(headers), signedHeaders: Object.keys(headers).join(';'), scope },
      secret,
    )
  const secret = 'wJalrXUtnFEMI/K7MDENG/bPxRfiCYEXAMPLEKEY'
  expect(sign('/test%24file.text', example, '20130524/us-east-1/s3/aws4_request', secret)).toBe(
    '98ad721746da40c64f1a55b78f14c238d841ea1380cd77a1b5971af0ece108bd',
  )

  const put = (time: Date, key: string, path = '/fakes/bucket/post/image/a%20b.png') => {
    // Removes the separators and milliseconds: "2026-12-23T05:15:00.000Z" becomes
    // "20261223T051500Z", and its first eight characters are the day of the scope.
    const stamp = time.toISOString().replace(/[-:]|\.\d+/g, '')
    const scope = `${stamp.slice(0, 8)}/ap-northeast-2/s3/aws4_request`
    const headers = { 'content-type': 'image/png', 'x-amz-content-sha256': 'UNSIGNED-PAYLOAD', 'x-amz-date': stamp }
    const names = Object.keys(headers).join(';')
    const signature = sign(path, headers, scope, key)
    const authorization = `AWS4-HMAC-SHA256 Credential=local/${scope},SignedHeaders=${names},Signature=${signature}`
    const request = { method: 'PUT', body: 'picture', headers: { ...headers, authorization } }
    return world.fetch(new Request(`http://local${path}`, request))
  }
  // This signature is correct but three hours old. The store checks the age last, so the error
  // code proves that the signature itself was accepted.
  const early = await put(new Date(Date.now() - 3 * 3_600_000), 'local')
  expect([early.status, await early.text()]).toEqual([403, expect.stringContaining('RequestTimeTooSkewed')])
  expect((await put(new Date(), 'guessed')).status).toBe(403)
  // Must come before the successful upload: it shows that neither refused request stored anything.
  expect((await get('/cdn/post/image/a%20b.png')).status).toBe(404)
  expect((await put(new Date(), 'local')).status).toBe(200)
  // Uploads are returned unchanged, even if the query asks for a width.
  expect(await (await get('/cdn/post/image/a%20b.png?w=80')).text()).toBe('picture')
  // Every installed app has the key, so it must not replace objects or write outside `post/`.
  expect((await put(new Date(), 'local')).status).toBe(403)
  // The signature is valid here, but the key lacks the prefix, so the insert selects no row.
  expect((await put(new Date(), 'local', '/fakes/bucket/banner/1.svg')).status).toBe(403)
})

it('shortens only HTTP URLs', async () => {
  const shorten = (longUrl: string) => {
    const body = JSON.stringify({ branch_key: 'key', data: { title: 'A vote', $desktop_url: longUrl } })
    return world.fetch(new Request('http://local/fakes/links/v1/url', { method: 'POST', body }))
  }
  const long = 'https://quorvi.example/vote/detail/1?from=share&name=%EB%B3%84'
  const { url } = (await (await shorten(long)).json()) as { url: string }
  expect((await world.fetch(new Request(url))).headers.get('location')).toBe(long)
  // The first two are valid URLs and fail on their protocol. The last two cannot be parsed without
  // a base.
  for (const invalid of ['javascript:alert(1)', 'data:text/html,x', 'vote/detail/1', '']) {
    expect((await shorten(invalid)).status).toBe(400)
  }
})
