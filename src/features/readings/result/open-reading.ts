import { BackendError, invokeFunction, isOutcomeUnknown } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { asJsonObject, isJsonObject } from '#/core/json'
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
  /** No usable response: whether the reading was paid is unknown. */
  | 'unknown'
  /** The user has signed out while the request was in progress. */
  | 'signedOut'

/** In star candy, as the server charges it. */
export const READING_PRICE = 100

/** In milliseconds. */
const PAYMENT_TIMEOUT = 30_000
/** Shorter than the requests' own timeouts, because a loading overlay blocks the screen. */
const REFRESH_TIMEOUT = 8_000

const lacksCandy = ({ body }: BackendError): boolean =>
  isJsonObject(body) && body.code === 'PAYMENT_FAILED' && /부족|insufficient/.test(JSON.stringify(body.message ?? ''))

/** Resolves to undefined if the outcome is unknown. */
async function pay(id: string, userId: string): Promise<OpenGoonghapResult | undefined> {
  try {
    const response = await invokeFunction('open-goonghap', {
      body: { userId, goonghapId: id },
      timeout: PAYMENT_TIMEOUT,
    })
    const { success, alreadyPaid } = asJsonObject(response) ?? {}
    if (alreadyPaid === true) return 'alreadyPaid'
    // A faulty gateway may respond with status 200, too.
    return success === true ? 'success' : undefined
  } catch (error) {
    logger.error('Open goonghap failed', error)
    if (error instanceof BackendError && lacksCandy(error)) return 'insufficientBalance'
    return isOutcomeUnknown(error) ? undefined : 'error'
  }
}

/**
 * Pays for a reading with star candy, not with bonus candy. Idempotent: a reading is never charged twice. Refetches the
 * balance and the reading, which shows after a lost response whether it was paid.
 */
export async function openReading(id: string): Promise<OpenGoonghapResult> {
  const balanceRequest = withTimeout(REFRESH_TIMEOUT, refreshUserInfo(), 'Refreshing the balance timed out')
  const profile = await balanceRequest.catch(() => null)
  if (!profile?.id || profile.id !== currentUserId()) return 'error'
  if ((profile.starCandy ?? 0) < READING_PRICE) {
    // An earlier payment without a response may have used the candy.
    const request = withTimeout(REFRESH_TIMEOUT, reloadReading(id), 'Refetching the reading timed out')
    const reading = await request.catch(() => null)
    if (!reading) return 'error'
    return reading.isPaid ? 'alreadyPaid' : 'insufficientBalance'
  }
  const result = await pay(id, profile.id)
  const refetches = Promise.allSettled([reloadReading(id), refreshUserInfo(), refreshWallet()])
  const [reading] = await withTimeout(REFRESH_TIMEOUT, refetches, 'Refetching after the payment timed out').catch(
    () => [],
  )
  if (profile.id !== currentUserId()) return 'signedOut'
  if (!result) return reading?.status === 'fulfilled' && reading.value?.isPaid ? 'success' : 'unknown'
  // Unlocks a paid reading even if refetching it failed.
  const isPaid = result === 'success' || result === 'alreadyPaid'
  if (isPaid) updateCached(goonghapProvider(id), (cached) => cached && { ...cached, isPaid })
  return result
}
