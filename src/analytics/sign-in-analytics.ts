import { parseDateTime } from '#/core/date-time'
import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

import { enqueue } from './outbox/enqueue'
import { eventParameters } from './parameters'
import { analyticsLanguage } from './user'

const key = 'analytics_last_login_signature'

/** An account that is used within so many microseconds of its making is a new one. */
const SIGN_UP_WINDOW = 30_000_000

interface SignIn {
  readonly userId: string
  /** Times as the backend writes them. */
  readonly createdAt: string | undefined
  readonly lastSignInAt: string | undefined
  /** Where the person has shown who they are: "kakao". */
  readonly provider: string | undefined
}

function isSignUp({ createdAt, lastSignInAt }: SignIn): boolean {
  if (!createdAt || !lastSignInAt) return false
  return Math.abs(parseDateTime(lastSignInAt).micros - parseDateTime(createdAt).micros) <= SIGN_UP_WINDOW
}

/** Reports that somebody has signed in, once for each time; the same session may come again at every start. */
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
    logger.error('A sign-in could not be reported; the next start tries again', error)
  }
}
