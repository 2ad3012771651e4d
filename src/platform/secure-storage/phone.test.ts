import { expect, test } from 'vitest'

import { fakePhone } from '../testing'

const kept: object[] = []

fakePhone('ios', { SecureStorage: { internalSetItem: (item: object) => void kept.push(item) } })
const { store } = await import('./phone')

test('what an iPhone keeps goes neither to the cloud nor to the next iPhone', async () => {
  await store.set('session', 'a token')
  // 3 is "after the first unlock, this device only".
  expect(kept).toMatchObject([{ data: 'a token', sync: false, access: 3 }])
})
