import { BackendError, invokeFunction, isOutcomeUnknown } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { refreshUserInfo } from '#/features/account'
import { refreshWallet } from '#/features/wallet'

import { goonghapProvider, reloadReading } from '../readings'

type OpenGoonghapResult =
  | 'success'
  | 'alreadyPaid'
  | 'insufficientBalance'
  | 'error'
  /** It is not known yet whether it was paid. */
  | 'unheard'
  /** Whoever wanted to pay is not here any more. */
  | 'left'

const price = 100
const timeLimit = 30_000

/** The screen is covered meanwhile: on a network that hangs nobody waits for every question in full. */
const timeout = 8_000

const lacksCandy = ({ body }: BackendError): boolean =>
  isJsonObject(body) && body.code === 'PAYMENT_FAILED' && /부족|insufficient/.test(JSON.stringify(body.message ?? ''))

/** Nothing where it is open what the server did. */
async function pay(id: string, userId: string): Promise<OpenGoonghapResult | undefined> {
  try {
    const answer = await invokeFunction('open-goonghap', { body: { userId, goonghapId: id }, timeout: timeLimit })
    return isJsonObject(answer) && answer.alreadyPaid === true ? 'alreadyPaid' : 'success'
  } catch (error) {
    logger.error('Open goonghap failed', error)
    if (error instanceof BackendError && lacksCandy(error)) return 'insufficientBalance'
    return isOutcomeUnknown(error) ? undefined : 'error'
  }
}

/**
 * Pays for a reading with star candy, bonus candy aside. Whatever comes of it, balance and reading are read anew: without
 * an answer the reading itself tells whether it was paid. It may be tried again at any time, and is paid once.
 */
export async function openReading(id: string): Promise<OpenGoonghapResult> {
  const asked = withTimeout(timeout, refreshUserInfo(), 'The balance did not come in time')
  const profile = await asked.catch(() => null)
  if (!profile?.id || profile.id !== currentUserId()) return 'error'
  if ((profile.starCandy ?? 0) < price) return 'insufficientBalance'
  const result = await pay(id, profile.id)
  const news = Promise.allSettled([reloadReading(id), refreshUserInfo(), refreshWallet()])
  const [reading] = await withTimeout(timeout, news, 'The reading did not answer in time').catch(() => [])
  if (profile.id !== currentUserId()) return 'left'
  if (!result) return reading?.status === 'fulfilled' && reading.value?.isPaid ? 'success' : 'unheard'
  // What is paid opens, also when the network went with the answer.
  const isPaid = result === 'success' || result === 'alreadyPaid'
  if (isPaid) updateCached(goonghapProvider(id), (shown) => shown && { ...shown, isPaid })
  return result
}
