/*
 * Looks up whether this device's fingerprint has an active ban, within a time limit.
 */
import { publicQuery } from '#/backend'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import { getDeviceFingerprint } from './fingerprint'

/**
 * A ban counts while `unbanned_at` is null, and one such row is enough. The signal cancels the
 * request when the time is up.
 */
async function findBan(signal: AbortSignal): Promise<boolean> {
  const id = await getDeviceFingerprint()
  const bans = await publicQuery((db) =>
    db.from('device_bans').select('device_id').eq('device_id', id).is('unbanned_at', null).limit(1).abortSignal(signal),
  )
  return bans.length > 0
}

/** Never rejects: a failed or slow lookup counts as not banned. */
export async function isDeviceBanned(): Promise<boolean> {
  try {
    return await withTimeout(5_000, findBan, 'Looking up the device ban timed out')
  } catch (error) {
    logger.error('Looking up the device ban failed', error)
    return false
  }
}
