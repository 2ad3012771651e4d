import { publicQuery } from '#/backend'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import { getDeviceFingerprint } from './fingerprint'

async function findBan(signal: AbortSignal): Promise<boolean> {
  const id = await getDeviceFingerprint()
  const bans = await publicQuery((db) =>
    db.from('device_bans').select('device_id').eq('device_id', id).is('unbanned_at', null).limit(1).abortSignal(signal),
  )
  return bans.length > 0
}

/** Whether a ban of this phone stands. A look-up that fails or does not answer never bans. */
export async function isDeviceBanned(): Promise<boolean> {
  try {
    return await withTimeout(5_000, findBan, 'The bans did not answer')
  } catch (error) {
    logger.error('The ban of this device could not be looked up', error)
    return false
  }
}
