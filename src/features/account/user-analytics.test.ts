import { expect, test, vi } from 'vitest'

import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { setLanguage } from '#/settings'

import { startUserAnalytics } from './user-analytics'

const sent: string[] = []
const known: Record<string, string | null> = {}
vi.mock('#/platform/analytics', () => ({
  analytics: async () => ({
    logEvent: async (name: string, { method }: { method: string }) =>
      void sent.push(`${name} ${method} ${known.person}`),
    setUserId: async (userId: string | null) => void (known.person = userId),
    setUserProperty: async (key: string, value: string | null) => void (known[key] = value),
  }),
}))

await openTestBackend()

test('each sign-in is reported once, and afterwards the reports know who is here', async () => {
  startUserAnalytics()
  const admin = await signInAs('admin@fans.test')
  const somebody = { person: admin, is_login: 'Y', user_role: 'admin', language: 'ko', is_tester: 'false' }
  await expect.poll(() => [sent, known]).toMatchObject([[`login google ${admin}`], somebody])
  setLanguage('ja')
  await expect.poll(() => known).toMatchObject({ language: 'jp', locale: 'ja' })
  // The next start finds the same session.
  startUserAnalytics()
  await signOut()
  await expect.poll(() => known).toMatchObject({ person: null, is_login: 'N', user_role: null, app_env: null })
  const stranger = await signInAs('stranger@fans.test')
  await expect.poll(() => sent.slice(1)).toEqual([`sign_up google ${stranger}`, `login google ${stranger}`])
})
