/*
 * Runs `watchPatches` against a test backend and a fake Android phone, and checks that coming back
 * to the app opens the restart dialog only after the post page is closed.
 */
import { expect, test, vi } from 'vitest'

import { openTestBackend } from '#/backend/testing'
import { goBack, overlaysProvider, postWritePage, push } from '#/navigation'
import { fakePhone } from '#/platform/testing'

import { watchPatches } from './patches'

const { world } = await openTestBackend()
const patch = { number: 4, version: '1.0.0', url: 'https://patches.test/4.zip', signature: 'ours' }
await world.database.rows('update version set android = $1', [JSON.stringify({ patch })])

// The next patch has the same number, 4, as the one in the version row.
vi.mock('#/platform/updates', () => ({ updater: async () => ({ current: async () => null, next: async () => 4 }) }))
fakePhone('android', { App: { getInfo: () => ({ version: '1.0.0', build: '1' }) } })

test('the restart dialog is not shown while a page is open on which the user may be working', async () => {
  const phone = Object.assign(new EventTarget(), { visibilityState: 'visible' })
  vi.stubGlobal('document', phone)
  const resume = () => phone.dispatchEvent(new Event('visibilitychange'))
  const openOverlays = () => overlaysProvider.getState().entries.map(({ kind }) => kind)
  await watchPatches()

  push(postWritePage())
  resume()
  // Lets the check that `resume` started run first. Without this wait the list would be empty
  // whether or not a dialog follows.
  await new Promise((resolve) => setTimeout(resolve))
  expect(openOverlays()).toEqual([])
  goBack()
  resume()
  await expect.poll(openOverlays).toEqual(['PatchRestartDialog'])
})
