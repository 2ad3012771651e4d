import { beforeEach, expect, test, vi } from 'vitest'

import configuration from '../../config/local.json'
import { invokeFunction } from './functions'
import { rpc, publicQuery, query } from './postgrest'
import { currentSession, currentUserId, onSessionChange, signOut } from './session'
import { readSession } from './session-storage'
import { openTestBackend, signInAs } from './testing'

const { world, network } = await openTestBackend()
const year = world.tokenLife
const hour = 3_600

const ownProfile = () => query((db) => db.from('user_profiles').select('id').eq('id', currentUserId()).single())
const renewals = () => network.requests.filter((request) => request.includes('grant_type=refresh_token')).length
const forgetRefreshTokens = () => world.database.rows('delete from auth.refresh_tokens')

/** Signs in with a token that has already expired; the next one lives long. */
async function signInExpired(email = 'rich@fans.test') {
  world.tokenLife = -10
  const id = await signInAs(email)
  world.tokenLife = year
  return id
}

/** Lets other answers than the backend's come through, as long as `run` lasts. */
async function withAnswers(change: (answer: Response) => Response | Promise<Response>, run: () => Promise<unknown>) {
  const reach = globalThis.fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await reach(url, init)
    return url.includes('/auth/v1/token') ? change(answer) : answer
  })
  await run().finally(() => vi.stubGlobal('fetch', reach))
}

/** The application once more, over the same storage, as after a restart. */
async function openAgain() {
  vi.resetModules()
  const { loadEnvironment } = await import('#/platform/environment')
  loadEnvironment(JSON.stringify(configuration))
  return import('./session')
}

beforeEach(async () => {
  network.isCut = false
  await signOut()
  network.requests.length = 0
})

test('listeners hear who is signed in, at once and at each change', async () => {
  const heard: (string | undefined)[] = []
  const stop = onSessionChange((session) => heard.push(session?.user.id))
  const id = await signInAs('rich@fans.test')
  await signOut()
  stop()
  await signInAs('poor@fans.test')
  expect(heard).toEqual([undefined, id, undefined])
})

test('a sign-in that fails says whether it was the network, and otherwise what the backend said', async () => {
  const limit = { error: { code: 'RATE_LIMITED', details: { reason: 'signup_ip_quota' } } }
  await withAnswers(
    () => Response.json(limit, { status: 429 }),
    () => expect(signInAs('new@fans.test')).rejects.toMatchObject({ status: 429, body: limit }),
  )
  network.isCut = true
  await expect(signInAs('new@fans.test')).rejects.toMatchObject({ kind: 'NetworkError' })
  expect(currentSession()).toBeNull()
})

test('many calls with an expired token wait for one renewal', async () => {
  const id = await signInExpired()
  const rows = await Promise.all([ownProfile(), ownProfile(), ownProfile()])
  expect([rows, renewals()]).toEqual([Array.from({ length: 3 }, () => ({ id })), 1])
})

test.each([
  ['slow', -3 * hour],
  ['fast', 3 * hour],
])('with a %s clock a token lives as long as with a right one', async (_, off) => {
  const seenFromPhone = async (answer: Response) => {
    const session = (await answer.json()) as { expires_at: number }
    return Response.json({ ...session, expires_at: session.expires_at - off })
  }
  world.tokenLife = hour
  await withAnswers(seenFromPhone, () => signInAs('rich@fans.test'))
  await Promise.all([ownProfile(), rpc('get_wallet_summary')])
  expect(renewals()).toBe(0)
  world.tokenLife = year
})

test.each([
  ['query', ownProfile],
  ['procedure', () => rpc('get_wallet_summary')],
  ['function', () => invokeFunction('expiring-bonus', { body: {} })],
])('a %s whose token is refused goes out once more with a new one', async (_, call) => {
  world.tokenLife = -10
  const stillGood = async (answer: Response) => Response.json({ ...(await answer.json()), expires_in: hour })
  await withAnswers(stillGood, () => signInAs('rich@fans.test'))
  world.tokenLife = year
  await call()
  expect([renewals(), network.requests.length]).toEqual([1, 4])
})

test('a refused renewal signs out, and the call does not go out as nobody', async () => {
  await signInExpired()
  await forgetRefreshTokens()
  await expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
  expect([currentSession(), await readSession()]).toEqual([null, null])
  expect(network.requests.some((request) => request.includes('/rest/'))).toBe(false)
})

test.each([
  ["a hotel's login page", () => new Response('<html>', { headers: { 'content-type': 'text/html' } })],
  ['a hotel without manners', () => new Response('Room number?')],
  ['a proxy', () => new Response('Forbidden', { status: 403 })],
  ['a gateway', () => Response.json({ message: 'Invalid API key' }, { status: 401 })],
  ['a busy server', () => Response.json({ code: 'over_request_rate_limit' }, { status: 429 })],
])('%s that answers a renewal ends no session and holds up nothing public', async (_, answer) => {
  const id = await signInExpired()
  await withAnswers(answer, async () => {
    await expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
    expect(await publicQuery((db) => db.from('vote').select('id').eq('id', 1))).toHaveLength(1)
  })
  // The first renewal reached the server, and a refresh token may come again when its answer was lost.
  expect([currentUserId(), await ownProfile()]).toEqual([id, { id }])
})

test('what waits for no session is still asked in the name of whoever has a good one', async () => {
  await world.database.rows('alter policy "everyone reads" on config to authenticated')
  const settings = async () => (await publicQuery((db) => db.from('config').select('key'))).length
  expect(await settings()).toBe(0)
  await signInExpired()
  expect([await settings(), renewals()]).toEqual([0, 0])
  await signInAs('rich@fans.test')
  expect(await settings()).toBeGreaterThan(0)
  // Whoever was signed out elsewhere still sees what everybody sees.
  const reach = globalThis.fetch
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

test('signing out needs no network, and what comes later for that person is dropped', async () => {
  await signInExpired()
  network.isCut = true
  const call = expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
  await vi.waitFor(() => expect(renewals()).toBe(1))
  await signOut()
  network.isCut = false
  const next = await signInAs('poor@fans.test')
  await call
  expect([currentUserId(), (await readSession())?.user.id, await ownProfile()]).toEqual([next, next, { id: next }])
})

test('a phone that refuses to keep the session does not sign anybody out', async () => {
  const refusal = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('The key store is locked')
  })
  const id = await signInExpired()
  expect([await ownProfile(), renewals()]).toEqual([{ id }, 1])
  refusal.mockRestore()
})

test('a start without a network keeps a session whose token has expired', async () => {
  const id = await signInExpired()
  network.isCut = true
  const restarted = await openAgain()
  await restarted.initializeSupabase()
  await expect(restarted.validSession()).rejects.toThrow()
  expect(restarted.currentUserId()).toBe(id)
  network.isCut = false
  expect((await restarted.validSession())?.user.id).toBe(id)
})

test('a phone that is slow to hand out its session does not hold up the start', async () => {
  const id = await signInAs('rich@fans.test')
  const restarted = await openAgain()
  const { secureStorage } = await import('#/platform/secure-storage')
  let answer: (session: string | null) => void = () => {}
  vi.spyOn(secureStorage, 'get').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  vi.useFakeTimers()
  const start = restarted.initializeSupabase()
  await vi.advanceTimersByTimeAsync(3_000)
  await start
  vi.useRealTimers()
  answer(localStorage.getItem('secure.session'))
  await vi.waitFor(() => expect(restarted.currentUserId()).toBe(id))
})

test('a damaged session counts as none, and the next one is kept', async () => {
  const good = JSON.parse(JSON.stringify((await signInAs('rich@fans.test')) && currentSession())) as object
  const damaged = ['', 'null', '{"access_token":', '[]', JSON.stringify({ ...good, user: null })]
  for (const text of damaged) {
    localStorage.setItem('secure.session', text)
    const restarted = await openAgain()
    await restarted.initializeSupabase()
    expect([text, restarted.currentSession()]).toEqual([text, null])
  }
  const id = await signInAs('poor@fans.test')
  expect((await readSession())?.user.id).toBe(id)
})
