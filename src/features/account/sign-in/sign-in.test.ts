import { expect, test, vi } from 'vitest'

import { currentSession } from '#/backend/session'
import { idTokenOf, openTestBackend } from '#/backend/testing'
import { topOverlay } from '#/navigation'
import { secureStorage } from '#/platform/secure-storage'
import type { IdToken } from '#/platform/sign-in'

import { signIn, finishBrowserSignIn } from './sign-in'

/** Where people agree at the provider: each call lets the one who has opened that page through. */
const agreeAs = vi.hoisted((): ((token: IdToken) => void)[] => [])
vi.mock('#/platform/sign-in', async (original) => ({
  ...(await original<object>()),
  signInAt: () => new Promise((resolve) => agreeAs.push(resolve)),
}))

const { world, network } = await openTestBackend()
vi.stubGlobal('navigator', { onLine: true })

test('on a banned device nobody gets as far as the provider', async () => {
  await secureStorage.set('device_fingerprint_v2_uuid', 'banned-again-device')
  await expect(signIn('google')).rejects.toMatchObject({ code: 'DEVICE_BANNED' })
  expect(agreeAs).toEqual([])
  await world.database.rows('delete from device_bans')
})

test('a new attempt ends the one before it', async () => {
  const first = expect(signIn('google')).rejects.toMatchObject({ code: 'canceled' })
  await vi.waitFor(() => expect(agreeAs).toHaveLength(1))
  const second = signIn('google')
  await vi.waitFor(() => expect(agreeAs).toHaveLength(2))
  agreeAs[1]?.({ idToken: idTokenOf('poor@fans.test') })
  expect(await second).toBe('welcome')
  agreeAs[0]?.({ idToken: idTokenOf('rich@fans.test') })
  await first
  expect(currentSession()?.user.email).toBe('poor@fans.test')
})

test('an answer of the browser that comes once more alarms nobody who is signed in', async () => {
  await expect(finishBrowserSignIn({ code: 'used', error: null })).rejects.toMatchObject({ code: 'canceled' })
})

/** Signs in while the network keeps the profile back. */
async function signInUnknown(email: string) {
  const attempts = agreeAs.length
  network.losesAnswerOf = 'user_profiles'
  const signingIn = signIn('google')
  await vi.waitFor(() => expect(agreeAs).toHaveLength(attempts + 1))
  agreeAs[attempts]?.({ idToken: idTokenOf(email) })
  const standing = await signingIn
  network.losesAnswerOf = undefined
  return standing
}

test('nobody has to accept once more what they have accepted, only because their profile does not come', async () => {
  expect(await signInUnknown('longtime@fans.test')).toBe('welcome')
})

test('who is new is asked to accept the terms as soon as their profile has come', async () => {
  expect(await signInUnknown('new@fans.test')).toBe('welcome')
  await expect.poll(() => topOverlay()?.kind).toBe('SignUpScreen')
})
