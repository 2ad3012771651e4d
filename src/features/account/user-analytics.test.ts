/*
 * Tests what reaches analytics over two sign-ins, a language change and a sign-out. A recorder
 * replaces the platform's analytics and fills `sent` and `userProperties`. The updates run in the
 * background, so every expectation polls.
 */
import { expect, test, vi } from 'vitest'

import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { setLanguage } from '#/settings'

import { startUserAnalytics } from './user-analytics'

const sent: string[] = []
const userProperties: Record<string, string | null> = {}
vi.mock('#/platform/analytics', () => ({
  analytics: async () => ({
    // Includes the user id set at that moment, so the expected texts also show that the id is in
    // place before the event.
    logEvent: async (name: string, { method }: { method: string }) =>
      void sent.push(`${name} ${method} ${userProperties.person}`),
    setUserId: async (userId: string | null) => void (userProperties.person = userId),
    setUserProperty: async (key: string, value: string | null) => void (userProperties[key] = value),
  }),
}))

await openTestBackend()

test('reports each sign-in once and sets the analytics user', async () => {
  startUserAnalytics()
  const admin = await signInAs('admin@fans.test')
  const properties = { person: admin, is_login: 'Y', user_role: 'admin', language: 'ko', is_tester: 'false' }
  await expect.poll(() => [sent, userProperties]).toMatchObject([[`login google ${admin}`], properties])
  setLanguage('ja')
  await expect.poll(() => userProperties).toMatchObject({ language: 'jp', locale: 'ja' })
  // A restart with the same session.
  startUserAnalytics()
  await signOut()
  await expect.poll(() => userProperties).toMatchObject({ person: null, is_login: 'N', user_role: null, app_env: null })
  const stranger = await signInAs('stranger@fans.test')
  // Skips the admin's login. Had the second start reported it again, the repetition would come
  // first here.
  await expect.poll(() => sent.slice(1)).toEqual([`sign_up google ${stranger}`, `login google ${stranger}`])
})
