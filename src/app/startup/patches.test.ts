import { expect, test, vi } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import { goBack, overlaysProvider, postWritePage, push } from '#/navigation'
import { fakePhone } from '#/platform/testing'

import { watchPatches } from './patches'

const { world } = await openTestBackend()
const patch = { number: 4, version: '1.0.0', url: 'https://patches.test/4.zip', signature: 'ours' }
await world.database.rows('update version set android = $1', [JSON.stringify({ patch })])

vi.mock('#/platform/updates', () => ({ updater: async () => ({ current: async () => null, next: async () => 4 }) }))
fakePhone('android', { App: { getInfo: () => ({ version: '1.0.0', build: '1' }) } })

test('whoever comes back to something they have begun is not asked to close the application', async () => {
  const phone = Object.assign(new EventTarget(), { visibilityState: 'visible' })
  vi.stubGlobal('document', phone)
  const comeBack = () => phone.dispatchEvent(new Event('visibilitychange'))
  const asked = () => overlaysProvider.getState().entries.map(({ kind }) => kind)
  await watchPatches()

  push(postWritePage())
  comeBack()
  await new Promise((resolve) => setTimeout(resolve))
  expect(asked()).toEqual([])
  goBack()
  comeBack()
  await expect.poll(asked).toEqual(['PatchRestartDialog'])
})
