import { parseDateTime } from '#/core/date-time'
import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

import { enqueue } from './outbox/enqueue'
import { eventParameters } from './parameters'
import { analyticsLanguage } from './user'

const key = 'analytics_last_login_signature'

/** In microseconds. If the account was created this shortly before the sign-in, it was a sign-up. */
const SIGN_UP_WINDOW = 30_000_000

interface SignIn {
  readonly userId: string
  /** ISO 8601. */
  readonly createdAt: string | undefined
  readonly lastSignInAt: string | undefined
  /** The identity provider, such as "kakao". */
  readonly provider: string | undefined
}

function isSignUp({ createdAt, lastSignInAt }: SignIn): boolean {
  if (!createdAt || !lastSignInAt) return false
  return Math.abs(parseDateTime(lastSignInAt).micros - parseDateTime(createdAt).micros) <= SIGN_UP_WINDOW
}

/** Reports a sign-in. Idempotent, because it is also called for the restored session at each start. */
export async function reportAuthEvent(signIn: SignIn): Promise<void> {
  const { userId, lastSignInAt, provider } = signIn
  const signature = `${userId}|${lastSignInAt ?? ''}`
  try {
    if ((await globalStorage.loadData(key)) === signature) return
    const language = analyticsLanguage()
    const payload = {
      parameters: eventParameters({ method: provider?.trim().toLowerCase(), selected_language: language }),
      user_properties: { is_login: 'Y', language },
    }
    const signUp = { kind: 'signUp', id: `signup:${userId}`, userId, payload } as const
    if (isSignUp(signIn) && (await enqueue(signUp)) === 'failed') return
    if ((await enqueue({ kind: 'login', id: signature, userId, payload })) !== 'failed') {
      await globalStorage.saveData(key, signature)
    }
  } catch (error) {
    logger.error('Reporting a sign-in failed, the next start retries', error)
  }
}
