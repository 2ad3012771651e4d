/*
 * Checks on a fake iPhone that a stored session is dropped at the first start of an installation
 * and kept afterwards. Two maps stand for the preferences, which an uninstall clears, and the
 * keychain, which it does not.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '#/platform/testing'

import type { Session } from './session'
import { readSession, storeSession } from './session-storage'

const preferences = new Map<string, string>()
const keys = new Map<string, string>()

fakePhone('ios', {
  Preferences: {
    get: ({ key }: { key: string }) => ({ value: preferences.get(key) ?? null }),
    set: ({ key, value }: { key: string; value: string }) => void preferences.set(key, value),
  },
  SecureStorage: {
    internalGetItem: ({ prefixedKey }: { prefixedKey: string }) => ({ data: keys.get(prefixedKey) ?? null }),
    internalSetItem: ({ prefixedKey, data }: { prefixedKey: string; data: string }) => void keys.set(prefixedKey, data),
    internalRemoveItem: ({ prefixedKey }: { prefixedKey: string }) => ({ success: keys.delete(prefixedKey) }),
  },
})

test('on an iPhone the session survives a restart, but not an uninstall', async () => {
  const session = { access_token: 'a', refresh_token: 'b', user: { id: 'somebody' } } as Session
  await storeSession(session)
  // Without the `installed` entry this read deletes the session just stored, then sets the entry.
  // The second session is therefore kept until the preferences are cleared.
  expect(await readSession()).toBeNull()
  await storeSession(session)
  expect(await readSession()).toEqual(session)
  preferences.clear()
  expect(await readSession()).toBeNull()
})
