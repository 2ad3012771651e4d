/*
 * Runs the phone's push service on a fake Android phone and checks that both kinds of tap reach
 * one listener. Events go in through `sendEvent` and `retainEvent`, and notifications that the
 * service schedules come out in `shown`.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '../testing'

interface Notification {
  readonly title: string
  readonly extra: object
}

const shown: Notification[] = []

/** An Android version without notification channels. */
const { sendEvent, retainEvent } = fakePhone('android', {
  FirebaseMessaging: {},
  LocalNotifications: {
    // Showing a notification has to work even though this rejects.
    createChannel: () => Promise.reject(new Error('not available')),
    schedule: ({ notifications }: { notifications: Notification[] }) => void shown.push(...notifications),
  },
})
/**
 * Imported here because a static import would run before `fakePhone`.
 */
const { service } = await import('./phone')

test('the tap listener receives the push that has started the app, and taps on notifications that the app shows', async () => {
  const opened: object[] = []
  // Sent before there is a listener, like the tap that starts an app.
  retainEvent('notificationActionPerformed', { notification: { id: '1', data: { action_url: 'vote/detail/1' } } })
  await service.onTap((data) => void opened.push(data))
  await service.listen({ onToken: () => {}, onMessage: (message) => void service.show(message) })
  expect(opened).toEqual([{ action_url: 'vote/detail/1' }])

  const data = { action_url: 'notice/2' }
  sendEvent('notificationReceived', { notification: { id: '2', title: 'News', body: 'Of a vote', data } })
  // `onMessage` does not wait for `show`, so the notification may appear later. Its `extra`
  // carries the data that the tap below has to return.
  await expect.poll(() => shown).toMatchObject([{ title: 'News', largeBody: 'Of a vote', extra: data }])
  sendEvent('localNotificationActionPerformed', { actionId: 'tap', notification: shown[0] })
  expect(opened[1]).toEqual(data)
})
