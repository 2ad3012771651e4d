import { beforeEach, expect, test } from 'vitest'

import { currentSession, signOut } from '#/backend/session'
import { openTestBackend } from '#/backend/testing'
import { fakePhone } from '#/platform/testing'

const { world } = await openTestBackend()

const kept = new Map<string, string>()
let opened = new URL('http://nowhere')
fakePhone('android', {
  AppLauncher: { openUrl: ({ url }: { url: string }) => ((opened = new URL(url)), { completed: true }) },
  Network: { getStatus: () => ({ connectionType: 'wifi' }) },
  Preferences: {
    get: ({ key }: { key: string }) => ({ value: kept.get(key) ?? null }),
    set: ({ key, value }: { key: string; value: string }) => void kept.set(key, value),
    remove: ({ key }: { key: string }) => void kept.delete(key),
  },
  // Without it the plug-in calls itself for ever.
  SecureStorage: { internalGetItem: () => ({ data: null }), internalSetItem: () => {}, internalRemoveItem: () => ({}) },
})
const { signIn, finishBrowserSignIn } = await import('./sign-in')

/** What the browser comes back with when somebody agrees there. */
async function agreeAs(email: string) {
  const [person] = await world.database.rows<{ id: string }>('select id from auth.users where email = $1', [email])
  opened.searchParams.set('as', person!.id)
  const answer = await world.fetch(new Request(opened))
  const link = new URL(answer.headers.get('location')!)
  expect(link.href).toMatch(/^quorvi:\/\/auth\/callback\?/)
  return { code: link.searchParams.get('code'), error: null }
}

beforeEach(() => signOut())

test('Kakao lets people in through the browser of the phone', async () => {
  expect(await signIn('kakao')).toBe('isInBrowser')
  expect(await finishBrowserSignIn(await agreeAs('poor@fans.test'))).toBe('welcome')
  expect(currentSession()?.user.email).toBe('poor@fans.test')
})

test('a link with a code that was not asked for here signs nobody in', async () => {
  await signIn('kakao')
  const answer = await agreeAs('rich@fans.test')
  await signIn('kakao')
  await expect(finishBrowserSignIn(answer)).rejects.toMatchObject({ code: 'bad_code_verifier' })
  await expect(finishBrowserSignIn(answer)).rejects.toMatchObject({ code: 'invalid_token' })
  expect(currentSession()).toBeNull()
})

test('who has refused in the browser is told nothing', async () => {
  await signIn('kakao')
  await expect(finishBrowserSignIn({ code: null, error: 'access_denied' })).rejects.toMatchObject({ code: 'canceled' })
})
