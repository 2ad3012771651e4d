/*
 * Replaces the native plug-in with one that records the items it is asked to store, then checks
 * the options that reach it.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '../testing'

const stored: object[] = []

fakePhone('ios', { SecureStorage: { internalSetItem: (item: object) => void stored.push(item) } })
/**
 * A static import would run before `fakePhone`.
 */
const { store } = await import('./phone')

test('on an iPhone entries are neither synced to the cloud nor restored on another device', async () => {
  await store.set('session', 'a token')
  // 3 is "after the first unlock, this device only".
  expect(stored).toMatchObject([{ data: 'a token', sync: false, access: 3 }])
})
