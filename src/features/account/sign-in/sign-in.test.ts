/*
 * Tests `signIn` with the provider's page replaced by a promise that the test resolves by hand,
 * which lets it choose when and in which order attempts complete. The tests share the session, the
 * stored device id and the list `agreeAs`, so their order matters.
 */
import { expect, test, vi } from 'vitest'

import { currentSession } from '#/backend/session'
import { idTokenOf, openTestBackend } from '#/backend/testing'
import { topOverlay } from '#/navigation'
import { secureStorage } from '#/platform/secure-storage'
import type { IdToken } from '#/platform/sign-in'

import { signIn, finishBrowserSignIn } from './sign-in'

/** One function for each open page of a provider. Calling it completes that sign-in. */
const agreeAs = vi.hoisted((): ((token: IdToken) => void)[] => [])
vi.mock('#/platform/sign-in', async (original) => ({
  ...(await original<object>()),
  // Stays pending until a test calls the collected function, like a page that the user has not
  // answered yet.
  signInAt: () => new Promise((resolve) => agreeAs.push(resolve)),
}))

const { world, network } = await openTestBackend()
vi.stubGlobal('navigator', { onLine: true })

test('a banned device never opens the provider', async () => {
  await secureStorage.set('device_fingerprint_v2_uuid', 'banned-again-device')
  await expect(signIn('google')).rejects.toMatchObject({ code: 'DEVICE_BANNED' })
  expect(agreeAs).toEqual([])
  // The device id stays in the storage, so a remaining ban would stop the sign-ins of the later
  // tests.
  await world.database.rows('delete from device_bans')
})

test('a new attempt cancels the one before it', async () => {
  // The expectation is attached at once and awaited at the end, so the rejection has a handler
  // whenever it comes.
  const first = expect(signIn('google')).rejects.toMatchObject({ code: 'canceled' })
  await expect.poll(() => agreeAs).toHaveLength(1)
  const second = signIn('google')
  await expect.poll(() => agreeAs).toHaveLength(2)
  agreeAs[1]?.({ idToken: idTokenOf('poor@fans.test') })
  expect(await second).toBe('welcome')
  // `signIn` looks at its signal only after the page has answered, so the first attempt rejects
  // now. Its late token must not replace the session of the second.
  agreeAs[0]?.({ idToken: idTokenOf('rich@fans.test') })
  await first
  expect(currentSession()?.user.email).toBe('poor@fans.test')
})

test('a repeated redirect of the browser counts as cancelled for a signed-in user', async () => {
  // Relies on the user signed in by the test before. Without a session, the missing verifier would
  // give `invalid_token`.
  await expect(finishBrowserSignIn({ code: 'used', error: null })).rejects.toMatchObject({ code: 'canceled' })
})

/** Signs in while a faulty gateway responds to the request for the profile. */
async function signInUnknown(email: string) {
  // The list is never emptied. After the two attempts above it holds 2 entries, so the next call
  // waits for a third and resolves index 2.
  const attempts = agreeAs.length
  network.gateway = { url: 'user_profiles', body: '' }
  const signingIn = signIn('google')
  await expect.poll(() => agreeAs).toHaveLength(attempts + 1)
  agreeAs[attempts]?.({ idToken: idTokenOf(email) })
  const result = await signingIn
  // Lets later profile requests through again, which the last test needs for the terms to open.
  delete network.gateway
  return result
}

test('a user whose profile does not load is not asked to accept the terms again', async () => {
  expect(await signInUnknown('longtime@fans.test')).toBe('welcome')
})

test('a new user is asked to accept the terms as soon as the profile has loaded', async () => {
  expect(await signInUnknown('new@fans.test')).toBe('welcome')
  await expect.poll(() => topOverlay()?.kind).toBe('SignUpScreen')
})
