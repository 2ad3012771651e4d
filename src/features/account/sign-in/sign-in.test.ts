import { expect, test, vi } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import { secureStorage } from '#/platform/secure-storage'

import { signIn } from './sign-in'

await openTestBackend()
vi.stubGlobal('navigator', { onLine: true })

test('on a banned device nobody gets as far as the provider', async () => {
  await secureStorage.set('device_fingerprint_v2_uuid', 'banned-again-device')
  await expect(signIn('google')).rejects.toMatchObject({ code: 'DEVICE_BANNED' })
})
