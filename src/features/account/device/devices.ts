import { invokeFunction, query, queryAs } from '#/backend'
import { serverTimestamp } from '#/backend/server-clock'
import type { Session } from '#/backend/session'
import { isJsonObject, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { device } from '#/platform/device'
import { packageInfo, platform } from '#/platform/runtime'

import { getDeviceFingerprint } from './fingerprint'

/** What support and the backend get to know about the phone. */
export async function getDeviceInfo(): Promise<JsonObject> {
  if (platform() !== 'android') return { platform: platform() }
  try {
    const build = await (await device()).androidBuild()
    return {
      platform: 'android',
      brand: build.brand,
      manufacturer: build.manufacturer,
      model: build.model,
      device: build.device,
      product: build.product,
      version: {
        sdk: build.version.sdkInt,
        release: build.version.release,
        security_patch: build.version.securityPatch,
      },
      hardware: build.hardware,
      is_physical_device: build.isPhysicalDevice,
      android_id: build.fingerprint,
      fingerprint: build.fingerprint,
    }
  } catch (error) {
    logger.error('The phone tells nothing about itself', error)
    return { platform: 'error', error: String(error) }
  }
}

async function getClientIp(): Promise<string | null> {
  try {
    const answer = await invokeFunction('get-client-ip')
    return isJsonObject(answer) && typeof answer.ip === 'string' ? answer.ip : null
  } catch (error) {
    logger.error('The address of this device is unknown', error)
    return null
  }
}

/** Writes down who uses this phone now. */
export async function registerDevice(userId: string): Promise<void> {
  try {
    const [id, info, { version, build }, ip] = await Promise.all([
      getDeviceFingerprint(),
      getDeviceInfo(),
      packageInfo(),
      getClientIp(),
    ])
    const time = serverTimestamp()
    const row = {
      device_id: id,
      user_id: userId,
      last_seen: time,
      created_at: time,
      device_info: info,
      app_version: version,
      app_build_number: build,
      last_ip: ip,
      last_updated: time,
    }
    await query((db) => db.from('devices').upsert(row, { onConflict: 'device_id' }))
  } catch (error) {
    logger.error('The device could not be registered', error)
  }
}

/** Until when the phone was in use; `left` has just signed out here. */
export async function updateLastSeen(left?: Session): Promise<void> {
  try {
    const id = await getDeviceFingerprint()
    const ask = left ? queryAs(left) : query
    await ask((db) => db.from('devices').update({ last_seen: serverTimestamp() }).eq('device_id', id))
  } catch (error) {
    logger.error('The device could not report that it is in use', error)
  }
}
