/*
 * Follows a push token through sign-in, an offline sign-out, a change of language and the setting
 * being switched off and on. A simulated push service numbers its tokens, so each replacement is
 * visible, and the rows in push_tokens show what was registered. It is one long test whose steps
 * build on each other, so their order matters.
 */
import { expect, test, vi } from 'vitest'

import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import type { PushService } from '#/platform/push'
import { setPushNotifications } from '#/settings'
import { changeLanguage } from '#/ui/change-language'

import { startPush } from './registration'

const { world, network } = await openTestBackend()

// Pauses end at once, so the test does not have to sit through them.
vi.mock('#/core/pause', () => ({ pause: async () => {} }))

/** A push service that creates a new token after each deletion. Offline it silently keeps the old one, like Android. */
function phone() {
  let count = 1
  const shown: unknown[] = []
  const registeredListeners: Parameters<PushService['listen']>[0][] = []
  const service: PushService = {
    listen: async (listeners) => void registeredListeners.push(listeners),
    onTap: async () => {},
    isAllowed: async () => true,
    token: async () => `token ${count}`,
    async deleteToken() {
      // Offline the deletion resolves without an effect, so the caller cannot tell from the
      // promise that the token is still the old one.
      if (!network.isCut) count++
    },
    subscribe: async () => {},
    show: async (message) => void shown.push(message.title),
  }
  return { service, shown, registeredListeners }
}

const registered = () => world.database.rows('select token, user_id from push_tokens order by token')

test('the token is registered for the signed-in user, and replaced after a sign-out or a change of the setting', async () => {
  vi.stubGlobal('document', { addEventListener: () => {}, visibilityState: 'visible' })
  // A real EventTarget, because the test dispatches "online" on it below.
  vi.stubGlobal('window', new EventTarget())
  const { service, shown, registeredListeners } = phone()
  const updateRegistration = startPush(service)
  const rich = await signInAs('rich@fans.test')
  await expect.poll(registered).toEqual([{ token: 'token 1', user_id: rich }])

  const deleteToken = vi.spyOn(service, 'deleteToken')
  network.isCut = true
  await signOut()
  // The sign-out has tried to delete the token, but offline it remains token 1. The deletion has
  // to be repeated once the network is back.
  await expect.poll(() => deleteToken.mock.calls).toHaveLength(1)
  expect(await service.token()).toBe('token 1')
  network.isCut = false
  // Triggers that repetition, which raises the count from 1 to 2.
  window.dispatchEvent(new Event('online'))
  await expect.poll(service.token).toBe('token 2')
  const poor = await signInAs('poor@fans.test')
  await expect.poll(registered).toContainEqual({ token: 'token 2', user_id: poor })
  expect(await registered()).toHaveLength(2)
  await changeLanguage('en')
  const locales = () => world.database.rows(`select device_locale from push_tokens where user_id = $1`, [poor])
  await expect.poll(locales).toEqual([{ device_locale: 'en' }])

  setPushNotifications(false)
  // A token that arrives while the setting is off must not be registered. The count of rows at the
  // end checks this.
  registeredListeners[0]!.onToken('unwanted token')
  updateRegistration()
  // Switching the setting off deletes token 2, so the service now returns token 3.
  await expect.poll(() => service.token()).toBe('token 3')
  setPushNotifications(true)
  updateRegistration()
  await expect.poll(registered).toContainEqual({ token: 'token 3', user_id: poor })
  // A fourth row would mean that the unwanted token was stored.
  expect(await registered()).toHaveLength(3)

  // The message without a body is not shown, so only the title of the second one appears.
  registeredListeners[0]!.onMessage({ data: { title: 'Only a title' } })
  registeredListeners[0]!.onMessage({ data: { title: 'From the data', body: 'Text' } })
  await expect.poll(() => shown).toEqual(['From the data'])
})
