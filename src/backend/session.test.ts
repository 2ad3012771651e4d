import { beforeEach, expect, test, vi } from 'vitest'

import configuration from '../../config/local.json'
import { query } from './calls'
import { currentSession, currentUserId, onSessionChange, refreshSession, signOut } from './session'
import { readSession } from './session-storage'
import { openTestBackend, signInAs } from './testing'

const { world, network } = await openTestBackend()
const year = world.tokenLife

const ownProfile = () => query((db) => db.from('user_profiles').select('id').eq('id', currentUserId()).single())
const refreshes = () => network.requests.filter((request) => request.includes('grant_type=refresh_token')).length
const forgetRefreshTokens = () => world.database.rows('delete from auth.refresh_tokens')

/** Signs in with a token that has already expired; the next one lives long. */
async function signInExpired(email = 'rich@fans.test') {
  world.tokenLife = -10
  const id = await signInAs(email)
  world.tokenLife = year
  return id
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
  const reach = globalThis.fetch
  const limit = { error: { code: 'RATE_LIMITED', details: { reason: 'signup_ip_quota' } } }
  vi.stubGlobal('fetch', async () => Response.json(limit, { status: 429 }))
  await expect(signInAs('new@fans.test')).rejects.toMatchObject({ status: 429, body: limit })
  vi.stubGlobal('fetch', reach)
  network.isCut = true
  await expect(signInAs('new@fans.test')).rejects.toMatchObject({ code: 'network_error' })
  expect(currentSession()).toBeNull()
})

test('many calls with an expired token wait for one renewal', async () => {
  const id = await signInExpired()
  const rows = await Promise.all([ownProfile(), ownProfile(), ownProfile()])
  expect([rows, refreshes()]).toEqual([Array.from({ length: 3 }, () => ({ id })), 1])
})

test('a refused renewal signs out, and the call does not go out as nobody', async () => {
  await signInExpired()
  await forgetRefreshTokens()
  await expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
  expect([currentSession(), await readSession()]).toEqual([null, null])
  expect(network.requests.some((request) => request.includes('/rest/'))).toBe(false)
})

test('a renewal that is asked for ends the session too when it is refused', async () => {
  await signInAs('rich@fans.test')
  expect(await refreshSession()).toBe(true)
  await forgetRefreshTokens()
  expect(await refreshSession()).toBe(false)
  expect([currentSession(), await readSession()]).toEqual([null, null])
})

test('signing out needs no network, and what comes later for that person is dropped', async () => {
  await signInExpired()
  network.isCut = true
  const call = expect(ownProfile()).rejects.toMatchObject({ kind: 'AuthSessionMissingException' })
  await vi.waitFor(() => expect(refreshes()).toBe(1))
  await signOut()
  await call
  network.isCut = false
  const next = await signInAs('poor@fans.test')
  expect([currentUserId(), (await readSession())?.user.id, await ownProfile()]).toEqual([next, next, { id: next }])
})

test('a phone that refuses to keep the session does not sign anybody out', async () => {
  const refusal = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('The key store is locked')
  })
  const id = await signInExpired()
  expect([await ownProfile(), refreshes()]).toEqual([{ id }, 1])
  refusal.mockRestore()
  await signOut()
  expect(await readSession()).toBeNull()
})

test('a start without a network keeps a session whose token has expired', async () => {
  const id = await signInExpired()
  network.isCut = true
  vi.resetModules()
  const { loadEnvironment } = await import('#/platform/environment')
  const restarted = await import('./session')
  loadEnvironment(JSON.stringify(configuration))
  await restarted.startSession()
  const token = restarted.accessToken()
  await vi.waitFor(() => expect(refreshes()).toBe(1))
  expect(restarted.currentUserId()).toBe(id)
  network.isCut = false
  expect(await token).toBe(restarted.currentSession()?.access_token)
  expect(restarted.currentUserId()).toBe(id)
})
