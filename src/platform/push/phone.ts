import type { FirebaseMessagingPlugin } from '@capacitor-firebase/messaging'
import { registerPlugin } from '@capacitor/core'
import { LocalNotifications } from '@capacitor/local-notifications'

import { platform } from '#/platform/runtime'

import type { PushMessage, PushService } from './push-service'

// Registered here because importing the package's own script would require the Firebase web SDK.
const messaging = registerPlugin<FirebaseMessagingPlugin>('FirebaseMessaging')

const CHANNEL = {
  id: 'high_importance_channel',
  name: 'High Importance Notifications',
  description: 'This channel is used for important notifications.',
  importance: 4,
  vibration: true,
  lights: false,
} as const

const dataOf = (data: unknown) => (data ?? {}) as PushMessage['data']

export const service: PushService = {
  async listen({ onToken, onMessage }) {
    // Rejects on iPhones and before Android 8: they have no channels.
    await LocalNotifications.createChannel(CHANNEL).catch(() => undefined)
    await messaging.addListener('tokenReceived', ({ token }) => onToken(token))
    await messaging.addListener('notificationReceived', ({ notification: { title, body, data } }) =>
      onMessage({ title, body, data: dataOf(data) }),
    )
  },
  async onTap(listener) {
    await messaging.addListener('notificationActionPerformed', ({ notification }) =>
      listener(dataOf(notification.data)),
    )
    await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
      listener(dataOf(notification.extra)),
    )
  },
  async isAllowed(canAsk) {
    const { receive } = await (canAsk ? messaging.requestPermissions() : messaging.checkPermissions())
    return receive === 'granted'
  },
  token: async () => (await messaging.getToken()).token,
  deleteToken: () => messaging.deleteToken(),
  subscribe: (topic) => messaging.subscribeToTopic({ topic }),
  async show({ title = '', body = '', data }) {
    // An iPhone shows pushes itself, also while the app is open.
    if (platform() !== 'android') return
    const id = Date.now() % 100_000
    // Without `largeBody`, Android shows only one line of the text.
    const notification = { id, title, body, largeBody: body, channelId: CHANNEL.id, extra: data }
    await LocalNotifications.schedule({ notifications: [notification] })
  },
}
