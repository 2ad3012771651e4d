import { publicQuery } from '#/backend'
import { logger } from '#/core/logger'

import { getDeviceFingerprint } from './fingerprint'

/** Whether a ban of this phone stands. A failed look-up never bans. */
export async function isDeviceBanned(): Promise<boolean> {
  try {
    const id = await getDeviceFingerprint()
    const bans = await publicQuery((db) =>
      db.from('device_bans').select('device_id').eq('device_id', id).is('unbanned_at', null).limit(1),
    )
    return bans.length > 0
  } catch (error) {
    logger.error('The ban of this device could not be looked up', error)
    return false
  }
}
