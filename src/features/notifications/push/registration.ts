import { invokeFunction, isOutcomeUnknown } from '#/backend'
import { currentUserId, onUserChange } from '#/backend/session'
import { nonEmptyString } from '#/core/json'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { record, text } from '#/core/record'
import { withTimeout } from '#/core/timeout'
import { withLock } from '#/core/with-lock'
import { currentLocale, normalizeLanguageKey } from '#/l10n'
import { storedList } from '#/platform/preferences/stored-list'
import type { PushMessage, PushService } from '#/platform/push'
import { onResume } from '#/platform/runtime'
import { appSettingProvider } from '#/settings'

import { refreshInbox } from '../inbox/inbox'

const isPushEnabled = () => appSettingProvider.getState().pushNotifications

/**
 * The push token of this phone and the user for whom it is registered. Stored before the request is sent, so that the
 * token of a user who signs out offline, or just before the app is killed, is deleted later.
 */
const tokenOwner = storedList('push_token_holder', record('Holder', { token: text, userId: text }))
/** The user id of a token that is being deleted. */
const NOBODY = ''
const clearOwner = () => tokenOwner.change((before) => before.map(({ token }) => ({ token, userId: NOBODY })))

/** Registers the token for the signed-in user. Retries once if the outcome is unknown. */
async function register(token: string, isRetry = false): Promise<void> {
  const userId = currentUserId()
  if (userId === null || !isPushEnabled()) return
  const [last] = await tokenOwner.change((before) => (before[0]?.token === token ? before : [{ token, userId }]))
  if (last?.userId !== userId) return
  const body = { platform: 'android', token, device_locale: normalizeLanguageKey(currentLocale()) }
  try {
    await invokeFunction('register-push-token', { body, timeout: 12_000 })
  } catch (error) {
    if (isRetry || !isOutcomeUnknown(error)) throw error
    await register(token, true)
  }
}

/**
 * Keeps the registration up to date: after a sign-in, a sign-out or a change of the language, and when the app resumes or
 * the network returns. Returns a function that updates it at once, for a change of the setting.
 */
export function startPush(push: PushService): () => void {
  const report = (name: string) => (error: unknown) => logger.error(`[FCM] ${name} failed`, error)
  /** Runs the steps sequentially, so that a sign-in does not register a token that a sign-out is deleting. */
  const enqueue = (name: string, step: () => Promise<void>) => void withLock('push', step).catch(report(name))
  const withPushTimeout = <Result>(work: Promise<Result>) => withTimeout(8_000, work, 'The push service timed out')

  /** Deletes the token of a user who has signed out. Rejects if it still exists, so that no other user gets it. */
  async function releaseToken(): Promise<void> {
    const [last] = await tokenOwner.read()
    if (!last || last.userId === currentUserId()) return
    await clearOwner()
    const isGone = async () => (await withPushTimeout(push.token())) !== last.token
    if (!(await isGone())) await withPushTimeout(push.deleteToken())
    // Android resolves before the token is deleted, and even if deleting it fails.
    if (!(await isGone())) await pause(2_000)
    if (!(await isGone())) throw new Error('The token of the previous user still exists')
    await tokenOwner.change(() => [])
  }

  const updateRegistration = (canAsk = false) => {
    enqueue('Registration', async () => {
      if (!isPushEnabled()) {
        await clearOwner()
        // Without a token the phone receives no pushes at all, not even those to all users.
        return withPushTimeout(push.deleteToken())
      }
      await releaseToken()
      if (await push.isAllowed(canAsk)) await register(await withPushTimeout(push.token()))
    })
    enqueue('Subscription', async () => {
      if (isPushEnabled()) await withPushTimeout(push.subscribe('all'))
    })
  }

  function onMessage({ title, body, data }: PushMessage): void {
    refreshInbox()
    const message = { title: title ?? nonEmptyString(data.title), body: body ?? nonEmptyString(data.body), data }
    if (message.title && message.body) push.show(message).catch(report('Showing a notification'))
  }

  enqueue('Listening', () =>
    push.listen({ onToken: (token) => enqueue('Registration of a new token', () => register(token)), onMessage }),
  )
  updateRegistration(true)
  onResume(() => updateRegistration())
  // After an offline sign-out the user may not return to the app, but the token must be deleted.
  window.addEventListener('online', () => updateRegistration())
  appSettingProvider.subscribe(({ language }, before) => language !== before.language && updateRegistration())
  onUserChange(() => updateRegistration())
  return updateRegistration
}
