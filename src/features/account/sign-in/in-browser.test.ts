/*
 * Tests the Kakao sign-in that leaves the app for the system browser and returns through a
 * redirect. `signIn` opens a URL, which the fake launcher records in `opened`; `agreeAs` requests
 * that URL as a given user and returns the redirect's parameters; `finishBrowserSignIn` turns them
 * into a session. `agreeAs` therefore has to follow a `signIn`.
 */
import { beforeEach, expect, test } from 'vitest'

import { currentSession, signOut } from '#/backend/session'
import { openTestBackend } from '#/backend/testing'
import { fakePhone } from '#/platform/testing'

const { world } = await openTestBackend()

const preferences = new Map<string, string>()
let opened = new URL('http://nowhere')
fakePhone('android', {
  AppLauncher: { openUrl: ({ url }: { url: string }) => ((opened = new URL(url)), { completed: true }) },
  Network: { getStatus: () => ({ connectionType: 'wifi' }) },
  Preferences: {
    get: ({ key }: { key: string }) => ({ value: preferences.get(key) ?? null }),
    set: ({ key, value }: { key: string; value: string }) => void preferences.set(key, value),
    remove: ({ key }: { key: string }) => void preferences.delete(key),
  },
  // Without these methods the plug-in recurses endlessly.
  SecureStorage: { internalGetItem: () => ({ data: null }), internalSetItem: () => {}, internalRemoveItem: () => ({}) },
})
/**
 * Imported only after `fakePhone` has run. A static import would be evaluated before the body of
 * this module, and so before the fake exists.
 */
const { signIn, finishBrowserSignIn } = await import('./sign-in')

/** Returns the parameters of the redirect after the user has agreed in the browser. */
async function agreeAs(email: string) {
  // The address must belong to a user of the test database, or `person!.id` below throws.
  const [person] = await world.database.rows<{ id: string }>('select id from auth.users where email = $1', [email])
  opened.searchParams.set('as', person!.id)
  const callback = await world.fetch(new Request(opened))
  const link = new URL(callback.headers.get('location')!)
  expect(link.href).toMatch(/^quorvi:\/\/auth\/callback\?/)
  return { code: link.searchParams.get('code'), error: null }
}

// `finishBrowserSignIn` takes a missing verifier for a repeated redirect if somebody is signed in.
// A session left from the first test would turn the `invalid_token` expected below into
// `canceled`.
beforeEach(() => signOut())

test('signs in with Kakao through the system browser', async () => {
  expect(await signIn('kakao')).toBe('isInBrowser')
  expect(await finishBrowserSignIn(await agreeAs('poor@fans.test'))).toBe('welcome')
  expect(currentSession()?.user.email).toBe('poor@fans.test')
})

test('rejects a code that this device did not request', async () => {
  await signIn('kakao')
  const callback = await agreeAs('rich@fans.test')
  // Starts a new request, so the verifier stored now no longer fits the code obtained above.
  await signIn('kakao')
  await expect(finishBrowserSignIn(callback)).rejects.toMatchObject({ code: 'bad_code_verifier' })
  // The failed try has already taken the verifier away. The same code now fails before it reaches
  // the backend.
  await expect(finishBrowserSignIn(callback)).rejects.toMatchObject({ code: 'invalid_token' })
  expect(currentSession()).toBeNull()
})

test('refusing in the browser counts as a cancellation', async () => {
  await signIn('kakao')
  await expect(finishBrowserSignIn({ code: null, error: 'access_denied' })).rejects.toMatchObject({ code: 'canceled' })
})
