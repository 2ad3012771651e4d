/*
 * Exercises the backend from its public interfaces: authentication, REST, storage, edge functions,
 * realtime and the server process. The first tests call `fetch` of one shared world without a
 * network, while the block over HTTP starts its own server with a temporary build folder. The
 * shared world is seeded once and not reset, so its users, files and token lifetime carry over
 * from test to test.
 */
import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'

import configuration from '../../config/local.json'
import { users } from '../seed/users'
import { clientOf, openTestWorld, createIdToken } from '../testing'
import { edgeFunctionRoutes } from './edge-functions'
import { startPostgres } from './postgres'
import { serve, type RunningBackend } from './serve'

/**
 * This setup runs while the module loads, before the first test.
 */
const world = await openTestWorld()
// `faces` is public and limits size and type, while `letters` is private and has no limits. The
// policy compares the first folder of a file name with the user's id, which is why the storage
// test puts files under the id.
await world.database.rows(`
  insert into storage.buckets (id, public, file_size_limit, allowed_mime_types) values
    ('faces', true, 100000, '{image/*, text/plain}'), ('letters', false, null, null);
  create policy "users manage their own" on storage.objects to authenticated
    using ((storage.foldername(name))[1] = auth.uid()::text);
  insert into auth.users (email, encrypted_password) values
    ('ann@test', auth.password_hash('fan')), ('ben@test', auth.password_hash('fan'));`)

const post = (path: string, body: unknown, headers: Record<string, string> = {}) =>
  world.fetch(new Request(`http://local${path}`, { method: 'POST', body: JSON.stringify(body), headers }))

describe('the auth API', () => {
  it('finds the same user for a second id token of the provider', async () => {
    const client = await clientOf(world)
    // The capital letter is deliberate: the user is expected to have the address in lower case.
    const token = createIdToken({ provider: 'kakao', sub: '17', email: 'New@test', name: '새벽' })
    const first = await client.auth.signInWithIdToken({ provider: 'kakao', token })
    const second = await client.auth.signInWithIdToken({ provider: 'kakao', token })
    expect(first.data.user).toMatchObject({ email: 'new@test', app_metadata: { provider: 'kakao' } })
    expect(second.data.user?.id).toBe(first.data.user?.id)
    // The second of the three parts of a JWT holds the claims, encoded as base64url.
    const claims = JSON.parse(Buffer.from(second.data.session!.access_token.split('.')[1]!, 'base64url').toString())
    expect(claims).toMatchObject({ sub: first.data.user?.id, role: 'authenticated', provider: 'kakao' })
    // The last of these is made for another provider than the one named in the call.
    for (const invalid of ['x', 'local.e30', createIdToken({ provider: 'google', sub: '17' })]) {
      const { error } = await client.auth.signInWithIdToken({ provider: 'kakao', token: invalid })
      expect(error).toMatchObject({ status: 400, code: 'bad_id_token' })
    }
  })

  it('accepts a refresh token again after a lost response, and ends the session if it was stolen', async () => {
    const client = await clientOf(world, 'ann@test')
    const old = (await client.auth.getSession()).data.session!.refresh_token
    const next = (await client.auth.refreshSession()).data.session!.refresh_token
    expect(next).not.toBe(old)
    const refresh = (token: string) => post('/auth/v1/token?grant_type=refresh_token', { refresh_token: token })
    // Backdates the use of `old` by a minute, so that the retry does not count as an immediate
    // one. Tokens that were not used have no time and stay that way.
    await world.database.rows(`update auth.refresh_tokens set used_at = used_at - interval '1 minute'`)
    expect((await refresh(old)).status).toBe(200) // the response may have been lost
    // Using `next` proves that the client did receive it, so from here on `old` has no excuse to
    // come back.
    expect((await refresh(next)).status).toBe(200)
    // The same token that was accepted above is now refused, and this replay ends the session.
    // That is why `next`, the newer token, is not found afterwards.
    expect(await (await refresh(old)).json()).toMatchObject({ code: 400, error_code: 'refresh_token_already_used' })
    expect(await (await refresh(next)).json()).toMatchObject({ code: 400, error_code: 'refresh_token_not_found' })
  })

  it('rejects expired and invalid access tokens with different codes', async () => {
    // With a negative lifetime the token has expired as soon as it is issued, so the test need not
    // wait.
    world.tokenLife = -1
    const { access_token: expired } = await post('/auth/v1/token?grant_type=password', {
      email: 'ann@test',
      password: 'fan',
    }).then((response) => response.json())
    // The world is shared, so the lifetime must be positive again before later tests sign in.
    world.tokenLife = 60
    const requestWith = async (token: string) => {
      const headers = { authorization: `Bearer ${token}` }
      // The table need not exist, because the REST routes resolve the caller before they look up
      // the table.
      const response = await world.fetch(new Request('http://local/rest/v1/anything', { headers }))
      return { status: response.status, ...(await response.json()) }
    }
    expect(await requestWith(expired)).toMatchObject({ status: 401, code: 'PGRST303', message: 'JWT expired' })
    const [head, , signature] = expired.split('.')
    // Replaces the claims but keeps the signature, which then no longer fits them.
    const forged = Buffer.from('{"role":"service_role"}').toString('base64url')
    for (const invalid of ['a.b', `${head}.${forged}.${signature}`]) {
      const response = await requestWith(invalid)
      expect(response).toMatchObject({ status: 401, code: 'PGRST301', message: expect.stringContaining('token') })
      // The message must not repeat the token, as messages may end up in logs.
      expect(response.message).not.toContain(invalid)
    }
  })

  it('signs out one session or all', async () => {
    // Three sessions of one user, so that ending one can be told apart from ending all.
    const clients = await Promise.all([1, 2, 3].map(() => clientOf(world, 'ben@test')))
    const sessions = await Promise.all(clients.map(async ({ auth }) => (await auth.getSession()).data.session!))
    const areValid = () =>
      Promise.all(
        sessions.map(async ({ access_token: token }) => {
          // These access tokens have not expired. A refusal therefore shows that the server checks
          // the session too, and not just the token.
          const headers = { authorization: `Bearer ${token}` }
          return (await world.fetch(new Request('http://local/auth/v1/user', { headers }))).ok
        }),
      )
    await clients[0]!.auth.signOut({ scope: 'local' })
    expect(await areValid()).toEqual([false, true, true])
    // Without a scope, supabase-js signs out globally, so the third session ends although its
    // client did nothing.
    await clients[1]!.auth.signOut()
    expect(await areValid()).toEqual([false, false, false])
  })
})

it('stores files unchanged, and applies policies and limits of the bucket', async () => {
  const ann = await clientOf(world, 'ann@test')
  const ben = await clientOf(world, 'ben@test')
  const id = (await ann.auth.getUser()).data.user!.id
  // Exactly the size limit of `faces`. As 7 and 256 have no common factor, all byte values occur,
  // so a conversion to text on the way would damage the content.
  const bytes = Uint8Array.from({ length: 100_000 }, (_, index) => (index * 7) % 256)
  const letters = ann.storage.from('letters')
  // Uploads the same content as raw bytes and then as a blob, since the client sends the two in
  // different ways. The second round finds the file of the first, so it needs `upsert`. The name
  // has a space and Korean letters to test the encoding of paths.
  for (const body of [bytes, new Blob([bytes], { type: 'image/png' })]) {
    const { error } = await letters.upload(`${id}/한 장.png`, body, {
      contentType: 'image/png',
      upsert: body !== bytes,
    })
    expect(error).toBeNull()
    const back = (await letters.download(`${id}/한 장.png`)).data!
    expect(back.type).toBe('image/png')
    expect(Buffer.from(await back.arrayBuffer()).equals(bytes)).toBe(true)
  }
  // Without `upsert`, an existing file must not be replaced.
  expect((await letters.upload(`${id}/한 장.png`, bytes)).error).toMatchObject({
    message: 'The resource already exists',
  })
  // The other user can neither read the file nor write into this folder, because its name is not
  // his id.
  expect((await ben.storage.from('letters').download(`${id}/한 장.png`)).error).toBeTruthy()
  expect((await ben.storage.from('letters').upload(`${id}/x`, bytes)).error?.message).toContain('row-level security')
  expect((await letters.remove([`${id}/한 장.png`])).data).toHaveLength(1)
  // `size` adds that many bytes to the content: 0 gives 100,000 bytes, which is just allowed, and
  // 1 gives 100,001, which is too large.
  const face = (type: string, size = 0) =>
    ann.storage.from('faces').upload(`${id}/me`, new Blob([bytes, 'a'.repeat(size)], { type }))
  expect((await face('text/html')).error).toMatchObject({ statusCode: '415' })
  expect((await face('image/png', 1)).error).toMatchObject({ statusCode: '413' })
  expect((await face('image/png')).error).toBeNull()
  const { data } = ann.storage.from('faces').getPublicUrl(`${id}/me`)
  // The request carries no token, so it shows that a public bucket can be read without signing in.
  expect((await world.fetch(new Request(data.publicUrl))).status).toBe(200)
  // Only the public URL works for other users.
  expect((await ben.storage.from('faces').download(`${id}/me`)).error).toBeTruthy()
})

it('calls an edge function, and responds with status 500 if it throws', async () => {
  const echo = vi.fn(async () => Response.json({ ok: true }))
  // The functions are passed in by file path, and the last part without its extension becomes the
  // route: `../functions/echo.ts` answers at `/echo`.
  const routes = edgeFunctionRoutes(world.database, {
    '../functions/echo.ts': echo,
    '../functions/broken.ts': async () => {
      throw new Error('ACCOUNT_DELETED')
    },
  })
  const call = (path: string) => routes.request(path, { method: 'POST', body: '{"amount":"1"}' })
  expect(await (await call('/echo?user_id=1')).json()).toEqual({ ok: true })
  // The body arrives parsed. `userId` is null because the request has no token; the `user_id` in
  // the query does not set it.
  expect(echo).toHaveBeenCalledWith(expect.objectContaining({ body: { amount: '1' }, userId: null, ip: '127.0.0.1' }))
  const broken = await call('/broken')
  expect([broken.status, await broken.json()]).toEqual([500, { message: 'ACCOUNT_DELETED' }])
  // This call goes through the world and its own functions, not through the two above.
  expect((await post('/functions/v1/nothing', {})).status).toBe(404)
})

it('rejects an invalid body with status 400', async () => {
  const places = ['auth/v1/token?grant_type=password', 'rest/v1/posts', 'storage/v1/object/letters']
  for (const place of places) {
    // The storage route that takes a JSON body here is the one that deletes files.
    const method = place.startsWith('storage') ? 'DELETE' : 'POST'
    // The bodies are empty, broken, valid JSON of the wrong type, and an object with unusable
    // values: PostgreSQL text cannot hold the character U+0000, and `prefixes` should be a list.
    for (const body of ['', '{', 'null', '3', '{"email":"\\u0000","prefixes":3}']) {
      const { status } = await world.fetch(new Request(`http://local/${place}`, { method, body }))
      // Place and body are part of the comparison so that a failure shows which of the 15
      // combinations it was.
      expect([place, body, status]).toEqual([place, body, 400])
    }
  }
})

describe('over HTTP', () => {
  let dist: string
  let backend: RunningBackend
  beforeAll(async () => {
    dist = await mkdtemp(join(tmpdir(), 'dist-'))
    await mkdir(join(dist, 'assets'))
    // The page contains the configured backend address, which the server is expected to replace by
    // the address of the world.
    await writeFile(join(dist, 'index.html'), `<script>"${configuration.supabase.url}/cdn"</script>`)
    await writeFile(join(dist, 'assets/a.js'), 'let a = 1')
    // Port 0 lets the system choose a free port, so parallel runs do not collide.
    backend = await serve({ port: 0, dist })
  })
  afterAll(async () => {
    // The server is stopped first, as it serves files from the folder that is removed next.
    await backend.stop()
    await rm(dist, { recursive: true })
  })

  it('serves worlds and the built application', async () => {
    // Opens a second world, so the requests below also test the prefix `/w/<name>`.
    const { path } = await (await fetch(`${backend.address}/worlds`, { method: 'POST' })).json()
    const base = backend.address + path
    const page = await fetch(`${base}/app`)
    // `fetch` follows redirects, so the final URL shows that `/app` leads to `/app/`. Relative
    // links in the page depend on that slash.
    expect([page.url, await page.text()]).toEqual([`${base}/app/`, `<script>"${base}/cdn"</script>`])
    const script = await fetch(`${base}/app/assets/a.js`)
    expect(script.headers.get('content-type')).toContain('javascript')
    // `fetch` unpacks the content but keeps the header, so both the compression and the original
    // text can be checked.
    expect([script.headers.get('content-encoding'), await script.text()]).toEqual(['gzip', 'let a = 1'])
    expect((await fetch(`${base}/app/../../etc/passwd`)).status).toBe(404)

    const login = { method: 'POST', body: '{"email":"nobody@test","password":"x"}', headers: { origin: 'http://else' } }
    const rejected = await fetch(`${base}/auth/v1/token?grant_type=password`, login)
    // A rejected login needs the CORS header as well, or a browser would hide the error from the
    // application.
    expect([rejected.status, rejected.headers.get('access-control-allow-origin')]).toEqual([400, '*'])
    const preflight = await fetch(`${backend.address}/rest/v1/vote`, {
      method: 'OPTIONS',
      headers: { 'access-control-request-headers': 'x-device-id,prefer', 'access-control-request-method': 'PATCH' },
    })
    expect(preflight.headers.get('access-control-allow-headers')).toContain('x-device-id')
    expect(preflight.headers.get('access-control-allow-methods')).toContain('PATCH')
    expect((await fetch(`${backend.address}/health`)).status).toBe(200)
  })

  it('survives invalid WebSocket URLs and frames', async () => {
    for (const path of ['//', '/realtime/v1/websocket']) {
      const socket = new WebSocket(backend.address + path)
      // Starts listening before the connection can close, so the event is not missed.
      const closed = once(socket, 'close')
      // Writes raw bytes to the underlying socket, because the client itself would only send valid
      // frames.
      socket.on('upgrade', (response) => response.socket.write(Buffer.from([0xf1, 0x80, 0, 0, 0, 0])))
      await closed
    }
    // An unhandled socket error would have ended the process, so an answer here is the actual
    // check.
    expect((await fetch(`${backend.address}/health`)).status).toBe(200)
  })

  it('notifies subscribers of changed rows that match their filter and that they may read', async () => {
    // The `ws` class differs in type from the browser's `WebSocket`, hence the cast.
    const transport = WebSocket as unknown as typeof globalThis.WebSocket
    const connect = async (name: string) => {
      const client = createClient(backend.address, 'public-key', { realtime: { transport } })
      await client.auth.signInWithPassword({ email: `${name}@fans.test`, password: 'fan' })
      return client
    }
    const [rich, poor, admin] = await Promise.all([connect('rich'), connect('poor'), connect('admin')])
    const threads = [1, 2].map((at) => ({ user_id: users.rich.id, title: `question ${at}` }))
    const { data } = await rich.from('qna_threads').insert(threads).select('id')
    // Relies on the rows coming back in the order in which they were inserted.
    const [other, subscribed] = data!.map(({ id }) => Number(id))
    const received: string[] = []
    // Resolves when the server confirms the subscription. An update sent before that could go
    // unnoticed, and the test would fail at random.
    const subscribe = (client: SupabaseClient, name: string) =>
      new Promise((ready) => {
        const filter = `id=eq.${subscribed}`
        const subscription = { event: 'UPDATE', schema: 'public', table: 'qna_threads', filter } as const
        client
          .channel(name)
          .on('postgres_changes', subscription, ({ new: row }) => void received.push(`${name} ${row.id} ${row.status}`))
          .on('system', {}, ({ status }: { status: string }) => status === 'ok' && ready(status))
          .subscribe()
      })
    await Promise.all([subscribe(rich, 'rich'), subscribe(poor, 'poor')])
    // The row outside the filter is updated first. If the filter were ignored, its message would
    // be expected before the right one.
    for (const id of [other, subscribed]) await admin.from('qna_threads').update({ status: 'RESOLVED' }).eq('id', id)
    // One message proves two things: the filter dropped the other row, and the user `poor`, with
    // the same subscription, got nothing for a row of someone else.
    await expect.poll(() => received).toEqual([`rich ${subscribed} RESOLVED`])
    await Promise.all([rich.removeAllChannels(), poor.removeAllChannels()])
  })
})

it('removes the folder of the PostgreSQL server when it stops', async () => {
  // Starts a separate server, as stopping the one behind the shared world would break other tests.
  const postgres = await startPostgres()
  await postgres.stop()
  expect(existsSync(postgres.folder)).toBe(false)
})
