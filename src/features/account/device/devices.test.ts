/*
 * Covers the normalizing of Android IDs, the random fallback ID, registration and the ban check,
 * with a test backend opened once for the file. A restart is played by loading a new copy of the
 * fingerprint module. `registerDevice` and `updateLastSeen` keep the copy imported at the top, and
 * with it one device ID.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { currentSession, signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { secureStorage } from '#/platform/secure-storage'

import { findDeviceBan } from './device-checks'
import { registerDevice, updateLastSeen } from './devices'
import { normalizeAndroidId } from './fingerprint'

const { world } = await openTestBackend()
const idKey = 'device_fingerprint_v2_uuid'

/** The fingerprint is cached in the module, so each start loads a new copy. */
async function start() {
  vi.resetModules()
  return import('./fingerprint')
}

beforeEach(() => secureStorage.delete(idKey))

// In order: trimmed and lowercased; seven digits where eight are needed; g is not hexadecimal; an
// ID on the shared list; two different digits where three are needed; null, which is read as empty
// text.
test.each([
  ['  A1B2C3D4E5F60718 ', 'a1b2c3d4e5f60718'],
  ['a1b2c3d', null],
  ['a1b2c3g4', null],
  ['9774d56d682e549c', null],
  ['aabbaabbaabbaabb', null],
  [null, null],
])('normalizes the Android ID "%s" to %s', (id, expected) => expect(normalizeAndroidId(id)).toBe(expected))

test('a device without a unique ID gets a random one, which survives a restart', async () => {
  await secureStorage.set('device_fingerprint', 'from an earlier version')
  const { getDeviceFingerprint } = await start()
  // Both calls must share one promise. Separately, each could find nothing stored and create its
  // own random ID.
  const [first, second] = await Promise.all([getDeviceFingerprint(), getDeviceFingerprint()])
  const next = await (await start()).getDeviceFingerprint()
  expect([second, next, await secureStorage.get('device_fingerprint')]).toEqual([first, first, null])
})

test('a device belongs to the user who signed in last, also if its IP address is unknown', async () => {
  const reach = globalThis.fetch
  await registerDevice(await signInAs('rich@fans.test'))
  // Only the IP request fails. The others, such as those of the sign-in, must still reach the test
  // backend.
  vi.stubGlobal('fetch', (input: RequestInfo | URL, init?: RequestInit) =>
    String(input as string).includes('get-client-ip') ? Response.error() : reach(input, init),
  )
  const next = await signInAs('poor@fans.test')
  await registerDevice(next)
  expect(await world.database.rows('select user_id, last_ip from devices')).toEqual([{ user_id: next, last_ip: null }])
})

test('last_seen is updated after a sign-out', async () => {
  await registerDevice(await signInAs('rich@fans.test'))
  const ended = currentSession()!
  await signOut()
  // Registration has just set a current time, so without this reset the check below would pass
  // even if `updateLastSeen` did nothing.
  await world.database.rows("update devices set last_seen = 'epoch'")
  await updateLastSeen(ended)
  expect(await world.database.rows("select 1 from devices where last_seen > 'epoch'")).toHaveLength(1)
})

test('device checks that never respond count as passed and are aborted in time for the other checks of the start', async () => {
  vi.stubGlobal('window', {})
  vi.stubGlobal('location', { search: '?device=android' })
  vi.useFakeTimers()
  const signals: (AbortSignal | null | undefined)[] = []
  // The promise stays pending even after an abort, so the ban check has to finish without an
  // answer from `fetch`.
  vi.stubGlobal('fetch', (_: string, init?: RequestInit) => {
    signals.push(init?.signal)
    return new Promise(() => {})
  })
  const isBanned = findDeviceBan()
  // Both requests must be under way before the clock moves.
  await vi.waitFor(() => expect(signals).toHaveLength(2))
  await vi.advanceTimersByTimeAsync(9_000)
  vi.useRealTimers()
  expect([await isBanned, signals.map((signal) => signal?.aborted)]).toEqual([false, [true, true]])
})
