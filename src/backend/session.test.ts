/*
 * Tests the life of a session against a local backend: signing in, refreshing, signing out and
 * restoring it after a restart. All tests share one backend, one storage and the session held by
 * the imported module, so `beforeEach` signs out and empties the list of requests. Many tests
 * count the requests in that list to show when a refresh was sent. Those that need a bad response
 * or a restart put another stub over `fetch` or load a second copy of the module.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import configuration from '../../config/local.json'
import { invokeFunction } from './functions'
import { rpc, publicQuery, query } from './postgrest'
import { currentSession, currentUserId, onSessionChange, signOut } from './session'
import { readSession } from './session-storage'
import { openTestBackend, signInAs } from './testing'

const { world, network } = await openTestBackend()
/**
 * In seconds, like `hour`. Tests that shorten the life of tokens set it back to this value.
 */
const year = world.tokenLife
const hour = 3_600

const ownProfile = () => query((db) => db.from('user_profiles').select('id').eq('id', currentUserId()).single())
/**
 * Counts since the last `beforeEach`. Requests are listed before the network fails them, so lost
 * ones count too.
 */
const refreshCount = () => network.requests.filter((request) => request.includes('grant_type=refresh_token')).length
/**
 * After this the auth server itself rejects a refresh, unlike a network error, which leaves the
 * session alone.
 */
const forgetRefreshTokens = () => world.database.rows('delete from auth.refresh_tokens')

/** Signs in with an expired token. The refreshed one is valid for long. */
async function signInExpired(email = 'rich@fans.test') {
  // The token has expired 10 seconds before it is issued, so the next `validSession` has to
  // refresh it.
  world.tokenLife = -10
  const id = await signInAs(email)
  world.tokenLife = year
  return id
}

/** Replaces the backend's responses while `run` runs. */
async function withResponses(
  change: (response: Response) => Response | Promise<Response>,
  run: () => Promise<unknown>,
) {
  const reach = globalThis.fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    // The request still reaches the backend and takes effect there. Only the response to a token
    // request is changed.
    const response = await reach(url, init)
    return url.includes('/auth/v1/token') ? change(response) : response
  })
  await run().finally(() => vi.stubGlobal('fetch', reach))
}

/** Loads the module again with the same storage, like a restart. */
async function openAgain() {
  vi.resetModules()
  const { loadEnvironment } = await import('#/platform/environment')
  // The new copy of the environment module is empty, so it is loaded again before the session
  // module is used.
  loadEnvironment(JSON.stringify(configuration))
  return import('./session')
}

beforeEach(async () => {
  network.isCut = false
  await signOut()
  // Comes last, because signing out may send a request itself.
  network.requests.length = 0
})

test('listeners are called at once and at each change', async () => {
  const received: (string | undefined)[] = []
  const stop = onSessionChange((session) => received.push(session?.user.id))
  const id = await signInAs('rich@fans.test')
  await signOut()
  stop()
  await signInAs('poor@fans.test')
  // The first `undefined` is the immediate call while signed out. The second user is missing
  // because `stop` ran before.
  expect(received).toEqual([undefined, id, undefined])
})

test('a failed sign-in rejects with a NetworkError or the message of the backend', async () => {
  const limit = { error: { code: 'RATE_LIMITED', details: { reason: 'signup_ip_quota' } } }
  await withResponses(
    () => Response.json(limit, { status: 429 }),
    () => expect(signInAs('new@fans.test')).rejects.toMatchObject({ status: 429, body: limit }),
  )
  network.isCut = true
  await expect(signInAs('new@fans.test')).rejects.toMatchObject({ kind: 'NetworkError' })
  expect(currentSession()).toBeNull()
})

test('concurrent calls with an expired token share one refresh', async () => {
  const id = await signInExpired()
  const rows = await Promise.all([ownProfile(), ownProfile(), ownProfile()])
  expect([rows, refreshCount()]).toEqual([Array.from({ length: 3 }, () => ({ id })), 1])
})

test.each([
  ['slow', -3 * hour],
  ['fast', 3 * hour],
])('a %s phone clock does not change the lifetime of a token', async (_, off) => {
  const seenFromPhone = async (response: Response) => {
    const session = (await response.json()) as { expires_at: number }
    // Shifts the expiry to what a wrong clock would make of it. Compared with the phone's time, a
    // token of one hour would seem to have 4 hours left on the slow phone, and to have expired 2
    // hours ago on the fast one.
    return Response.json({ ...session, expires_at: session.expires_at - off })
  }
  world.tokenLife = hour
  await withResponses(seenFromPhone, () => signInAs('rich@fans.test'))
  await Promise.all([ownProfile(), rpc('get_wallet_summary')])
  expect(refreshCount()).toBe(0)
  world.tokenLife = year
})

test.each([
  ['query', ownProfile],
  ['database function', () => rpc('get_wallet_summary')],
  ['edge function', () => invokeFunction('expiring-bonus', { body: {} })],
])('a %s with a rejected token refreshes the session and is retried once', async (_, call) => {
  world.tokenLife = -10
  // The backend rejects the expired token, but the client takes it for valid for an hour. So it
  // sends the call instead of refreshing first.
  const stillGood = async (response: Response) => Response.json({ ...(await response.json()), expires_in: hour })
  await withResponses(stillGood, () => signInAs('rich@fans.test'))
  world.tokenLife = year
  await call()
  // The four requests are the sign-in, the rejected call, the refresh and the repeated call.
  expect([refreshCount(), network.requests.length]).toEqual([1, 4])
})

test('a rejected refresh signs out, and the request is not sent anonymously', async () => {
  await signInExpired()
  await forgetRefreshTokens()
  await expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
  expect([currentSession(), await readSession()]).toEqual([null, null])
  expect(network.requests.some((request) => request.includes('/rest/'))).toBe(false)
})

test.each([
  ['a captive portal', () => new Response('<html>', { headers: { 'content-type': 'text/html' } })],
  ['a captive portal that sends plain text', () => new Response('Room number?')],
  ['a proxy', () => new Response('Forbidden', { status: 403 })],
  ['a gateway', () => Response.json({ message: 'Invalid API key' }, { status: 401 })],
  ['a busy server', () => Response.json({ code: 'over_request_rate_limit' }, { status: 429 })],
])('a response by %s to a refresh ends no session, and public queries go on', async (_, response) => {
  const id = await signInExpired()
  // Only the refresh gets the bad response. The public query reaches the backend, although the
  // session has expired.
  await withResponses(response, async () => {
    await expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
    expect(await publicQuery((db) => db.from('vote').select('id').eq('id', 1))).toHaveLength(1)
  })
  // The first refresh reached the server. After a lost response the same refresh token is accepted again.
  expect([currentUserId(), await ownProfile()]).toEqual([id, { id }])
})

test('public queries send a valid token, and none once it is invalid', async () => {
  // From here on only signed-in users can read `config`, so the number of rows tells whether a
  // valid token was sent. The policy stays changed for the tests below.
  await world.database.rows('alter policy "everyone reads" on config to authenticated')
  const settings = async () => (await publicQuery((db) => db.from('config').select('key'))).length
  expect(await settings()).toBe(0)
  await signInExpired()
  expect([await settings(), refreshCount()]).toEqual([0, 0])
  await signInAs('rich@fans.test')
  expect(await settings()).toBeGreaterThan(0)
  // After a sign-out elsewhere, public data still loads.
  const reach = globalThis.fetch
  // Rejects each request that does not carry the anonymous key, as if the token had been revoked.
  // The vote can only arrive if the query is sent again without the user's token.
  vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
    String(new Headers(init.headers).get('authorization')).endsWith(configuration.supabase.anon_key)
      ? reach(url, init)
      : Response.json({ message: 'JWT expired' }, { status: 401 }),
  )
  const votes = await publicQuery((db) => db.from('vote').select('id').eq('id', 1)).finally(() =>
    vi.stubGlobal('fetch', reach),
  )
  expect(votes).toHaveLength(1)
})

test('signing out works offline, and a late response for that user is dropped', async () => {
  await signInExpired()
  network.isCut = true
  const call = expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
  // Waits until the refresh is under way, so that the sign-out happens during it. When it ends,
  // `session` is no longer its owner: the result is not published, and the call rejects instead of
  // running as the next user.
  await expect.poll(() => refreshCount()).toBe(1)
  await signOut()
  network.isCut = false
  const next = await signInAs('poor@fans.test')
  await call
  expect([currentUserId(), (await readSession())?.user.id, await ownProfile()]).toEqual([next, next, { id: next }])
})

test('a failure to store the session does not sign the user out', async () => {
  // Set before the sign-in, so that neither the first session nor the refreshed one can be stored.
  // Both are published before they are stored, hence the calls still work.
  const refusal = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('The key store is locked')
  })
  const id = await signInExpired()
  expect([await ownProfile(), refreshCount()]).toEqual([{ id }, 1])
  refusal.mockRestore()
})

test('an offline start keeps a session with an expired token', async () => {
  const id = await signInExpired()
  network.isCut = true
  const restarted = await openAgain()
  await restarted.initializeSupabase()
  // The refresh fails for lack of a network, which is no rejection by the auth server. The session
  // stays and is refreshed once the network is back.
  await expect(restarted.validSession()).rejects.toThrow()
  expect(restarted.currentUserId()).toBe(id)
  network.isCut = false
  expect((await restarted.validSession())?.user.id).toBe(id)
})

test('a slow keychain does not delay the start', async () => {
  const id = await signInAs('rich@fans.test')
  const restarted = await openAgain()
  // Imported after the restart, because the spy must sit on the copy that the restarted module
  // uses.
  const { secureStorage } = await import('#/platform/secure-storage')
  let response: (session: string | null) => void = () => {}
  vi.spyOn(secureStorage, 'get').mockReturnValueOnce(new Promise((resolve) => (response = resolve)))
  // Must precede the start, or its timeout of 3 seconds would run in real time. Real timers return
  // before `expect.poll`, which needs them to wait.
  vi.useFakeTimers()
  const start = restarted.initializeSupabase()
  await vi.advanceTimersByTimeAsync(3_000)
  await start
  vi.useRealTimers()
  // The read goes on after the timeout. Its result is published because no one has signed in
  // since.
  response(localStorage.getItem('secure.session'))
  await expect.poll(() => restarted.currentUserId()).toBe(id)
})

test('a corrupt stored session counts as none, and the next one is stored', async () => {
  const good = JSON.parse(JSON.stringify((await signInAs('rich@fans.test')) && currentSession())) as object
  // The cut-off text fails in `JSON.parse`. Values such as `[]` or a session without a user can be
  // parsed, but are refused by `isSession`.
  const damaged = ['', 'null', '{"access_token":', '[]', JSON.stringify({ ...good, user: null })]
  for (const text of damaged) {
    localStorage.setItem('secure.session', text)
    const restarted = await openAgain()
    await restarted.initializeSupabase()
    // The text is compared along with the result only to show in a failure which entry caused it.
    expect([text, restarted.currentSession()]).toEqual([text, null])
  }
  const id = await signInAs('poor@fans.test')
  expect((await readSession())?.user.id).toBe(id)
})
