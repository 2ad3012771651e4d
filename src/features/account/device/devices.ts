/*
 * Keeps one row per device in the table `devices`, keyed by the fingerprint. Registration gathers
 * the ID, device details, app version and IP address in parallel and writes them as one row. Later
 * updates touch only `last_seen` of that row. Failures are logged and not passed on, so a caller
 * can ignore the returned promise.
 */
import { invokeFunction, query, queryAs } from '#/backend'
import { serverTimestamp } from '#/backend/server-clock'
import type { Session } from '#/backend/session'
import { isJsonObject, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { device } from '#/platform/device'
import { packageInfo, platform } from '#/platform/runtime'

import { getDeviceFingerprint } from './fingerprint'

/** Device details for support and the table `devices`. Never rejects. */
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
    logger.error('Reading the device info failed', error)
    // An object instead of a rejection, so that a device is still registered when its details
    // cannot be read.
    return { platform: 'error', error: String(error) }
  }
}

async function getClientIp(): Promise<string | null> {
  try {
    const response = await invokeFunction('get-client-ip')
    // A response of another shape counts as an unknown address.
    return isJsonObject(response) && typeof response.ip === 'string' ? response.ip : null
  } catch (error) {
    logger.error('Fetching the IP address failed', error)
    return null
  }
}

/** Assigns this device to the user. Never rejects. */
export async function registerDevice(userId: string): Promise<void> {
  try {
    // Without an ID or the app version nothing is written. An unknown address does not stop the
    // registration.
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
    // A second user on the same device replaces `user_id` in the existing row. The conflict target
    // needs a unique constraint on `device_id`.
    await query((db) => db.from('devices').upsert(row, { onConflict: 'device_id' }))
  } catch (error) {
    logger.error('Registering the device failed', error)
  }
}

/** Stores when the device was last in use. Pass the ended session after a sign-out. Never rejects. */
export async function updateLastSeen(ended?: Session): Promise<void> {
  try {
    const id = await getDeviceFingerprint()
    // After a sign-out there is no current session, so the update has to run as the one that
    // ended.
    const run = ended ? queryAs(ended) : query
    // Changes nothing if the device has no row yet.
    await run((db) => db.from('devices').update({ last_seen: serverTimestamp() }).eq('device_id', id))
  } catch (error) {
    logger.error('Updating last_seen failed', error)
  }
}
