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

const wantsPushes = () => appSettingProvider.getState().pushNotifications

/**
 * Who is reached at which token, written down before the backend hears of it: a sign-out without a network, or one that
 * the end of the application cuts short, is made good later. Once its deletion has begun a token is nobody's.
 */
const holder = storedList('push_token_holder', record('Holder', { token: text, userId: text }))
const NOBODY = ''
const disown = () => holder.change((before) => before.map(({ token }) => ({ token, userId: NOBODY })))

/** Tells the backend where pushes for the present person go. A lost answer is asked for once more. */
async function register(token: string, isSecond = false): Promise<void> {
  const userId = currentUserId()
  if (userId === null || !wantsPushes()) return
  const [last] = await holder.change((before) => (before[0]?.token === token ? before : [{ token, userId }]))
  if (last?.userId !== userId) return
  const body = { platform: 'android', token, device_locale: normalizeLanguageKey(currentLocale()) }
  try {
    await invokeFunction('register-push-token', { body, timeout: 12_000 })
  } catch (error) {
    if (isSecond || !isOutcomeUnknown(error)) throw error
    await register(token, true)
  }
}

/**
 * Ties this phone to its person from now on, through every sign-in, sign-out and change of the language, and anew at
 * every return of the person or the network. Answers the way to do it at once, for whoever has changed their mind.
 */
export function startPush(push: PushService): () => void {
  const report = (name: string) => (error: unknown) => logger.error(`[FCM] ${name} failed`, error)
  /** One step after the other, so that no sign-in takes the token that a sign-out is deleting. */
  const next = (name: string, step: () => Promise<void>) => void withLock('push', step).catch(report(name))
  const limited = <Result>(work: Promise<Result>) => withTimeout(8_000, work, 'The push service did not answer')

  /** Whoever has left is no longer reached here. Fails while they are, and then nobody else is registered. */
  async function releaseToken(): Promise<void> {
    const [last] = await holder.read()
    if (!last || last.userId === currentUserId()) return
    await disown()
    const isGone = async () => (await limited(push.token())) !== last.token
    if (!(await isGone())) await limited(push.deleteToken())
    // Android answers before it has deleted anything, and also when it cannot.
    if (!(await isGone())) await pause(2_000)
    if (!(await isGone())) throw new Error('The phone still has the token of whoever has left')
    await holder.change(() => [])
  }

  const ensureStarted = (canAsk = false) => {
    next('The registration', async () => {
      if (!wantsPushes()) {
        await disown()
        // Without its token nothing finds this phone, also not what goes to everybody.
        return limited(push.deleteToken())
      }
      await releaseToken()
      if (await push.isAllowed(canAsk)) await register(await limited(push.token()))
    })
    next('The subscription', async () => {
      if (wantsPushes()) await limited(push.subscribe('all'))
    })
  }

  function onMessage({ title, body, data }: PushMessage): void {
    refreshInbox()
    const message = { title: title ?? nonEmptyString(data.title), body: body ?? nonEmptyString(data.body), data }
    if (message.title && message.body) push.show(message).catch(report('The notification'))
  }

  next('Listening', () => push.listen({ onToken: (token) => next('The new token', () => register(token)), onMessage }))
  ensureStarted(true)
  onResume(() => ensureStarted())
  // Whoever signs out where there is no network may put the phone away before they come back here.
  window.addEventListener('online', () => ensureStarted())
  appSettingProvider.subscribe(({ language }, before) => language !== before.language && ensureStarted())
  onUserChange(() => ensureStarted())
  return ensureStarted
}
