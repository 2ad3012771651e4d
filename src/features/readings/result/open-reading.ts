import { BackendError, invokeFunction, isOutcomeOpen } from '#/backend'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'
import { refreshUserInfo } from '#/features/account'
import { refreshWallet } from '#/features/wallet'
import type { OpenGoonghapResult } from '#/models/enumerations'

import { reloadReading } from '../readings'

const price = 100
const timeLimit = 30_000

/** The screen is covered meanwhile: on a network that hangs nobody waits for every question in full. */
const soon = <Answer>(work: Promise<Answer>) => withTimeLimit(8_000, work, 'The reading did not answer in time')

const lacksCandy = ({ body }: BackendError): boolean =>
  isJsonObject(body) && body.code === 'PAYMENT_FAILED' && /부족|insufficient/.test(JSON.stringify(body.message ?? ''))

/** Only what the server says counts; without an answer the reading itself tells whether it was paid. */
async function pay(id: string, userId: string): Promise<OpenGoonghapResult> {
  try {
    const answer = await invokeFunction('open-goonghap', { body: { userId, goonghapId: id }, timeout: timeLimit })
    return isJsonObject(answer) && answer.alreadyPaid === true ? 'alreadyPaid' : 'success'
  } catch (error) {
    logger.error('Open goonghap failed', error)
    if (error instanceof BackendError && lacksCandy(error)) return 'insufficientBalance'
    if (!isOutcomeOpen(error)) return 'error'
    const reading = await soon(reloadReading(id)).catch(() => null)
    return reading?.isPaid ? 'success' : 'error'
  }
}

/** Pays for a reading with star candy, bonus candy aside. Whatever comes of it, balance and reading are read anew. */
export async function openReading(id: string): Promise<OpenGoonghapResult> {
  const profile = await refreshUserInfo()
  if (!profile?.id || profile.id !== currentUserId()) return 'error'
  if ((profile.starCandy ?? 0) < price) return 'insufficientBalance'
  const result = await pay(id, profile.id)
  await soon(Promise.allSettled([reloadReading(id), refreshUserInfo(), refreshWallet()])).catch(() => undefined)
  return result
}
