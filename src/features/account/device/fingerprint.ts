import { sha256 } from '#/core/hex'
import { logger } from '#/core/logger'
import { device } from '#/platform/device'
import { platform } from '#/platform/runtime'
import { secureStorage } from '#/platform/secure-storage'

/** Never change this: devices are registered and banned by a hash of it. */
const hashPrefix = 'quorvi.device.v2::'

/** Android IDs that many broken phones and emulators share. */
const sharedIds = ['9774d56d682e549c', 'dead00beef', '0123456789abcdef', '1234567890abcdef']

export function normalizeAndroidId(text: string | null): string | null {
  const id = (text ?? '').trim().toLowerCase()
  const isUnique = /^[0-9a-f]{8,}$/.test(id) && !sharedIds.includes(id) && new Set(id).size >= 3
  return isUnique ? id : null
}

const idKey = 'device_fingerprint_v2_uuid'
const oldIdKey = 'device_fingerprint'

/** For devices without a unique Android ID: a random ID, stored once. */
async function loadFallbackId(): Promise<string> {
  const stored = await secureStorage.get(idKey)
  if (stored) return stored
  const id = crypto.randomUUID()
  await secureStorage.set(idKey, id)
  await secureStorage.delete(oldIdKey)
  return id
}

async function computeFingerprint(): Promise<string> {
  const id = platform() === 'android' ? normalizeAndroidId(await (await device()).androidId()) : null
  return id ? sha256(hashPrefix + id) : loadFallbackId()
}

let fingerprint: Promise<string> | undefined

/** The permanent ID of this device, by which it is registered, banned and rate limited. */
export function getDeviceFingerprint(): Promise<string> {
  fingerprint ??= computeFingerprint().catch((error: unknown) => {
    fingerprint = undefined
    throw error
  })
  return fingerprint
}

/** For the server's rate limits. Without the header they go by the IP address alone. */
export const deviceHeader = async (): Promise<Readonly<Record<string, string>>> => {
  try {
    return { 'X-Device-Id': await getDeviceFingerprint() }
  } catch (error) {
    logger.warning('Sending a request without X-Device-Id', error)
    return {}
  }
}
