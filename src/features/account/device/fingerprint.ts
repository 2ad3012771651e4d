import { sha256 } from '#/core/hex'
import { logger } from '#/core/logger'
import { device } from '#/platform/device'
import { platform } from '#/platform/runtime'
import { secureStorage } from '#/platform/secure-storage'

/** Every device that is registered or banned is known by a hash that begins so: it never changes. */
const hashPrefix = 'quorvi.device.v2::'

/** What broken phones and emulators answer in place of an id of their own. */
const sharedIds = ['9774d56d682e549c', 'dead00beef', '0123456789abcdef', '1234567890abcdef']

export function normalizeAndroidId(text: string | null): string | null {
  const id = (text ?? '').trim().toLowerCase()
  const isOwn = /^[0-9a-f]{8,}$/.test(id) && !sharedIds.includes(id) && new Set(id).size >= 3
  return isOwn ? id : null
}

const idKey = 'device_fingerprint_v2_uuid'
const oldIdKey = 'device_fingerprint'

/** For a phone without an id of its own: one made here once and kept. */
async function loadFallbackId(): Promise<string> {
  const known = await secureStorage.get(idKey)
  if (known) return known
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

/** The lasting name of this phone, by which it is registered, banned and limited. */
export function getDeviceFingerprint(): Promise<string> {
  fingerprint ??= computeFingerprint().catch((error: unknown) => {
    fingerprint = undefined
    throw error
  })
  return fingerprint
}

/** The server limits how often one phone does something; a phone without a name is limited by its address alone. */
export const deviceHeader = async (): Promise<Readonly<Record<string, string>>> => {
  try {
    return { 'X-Device-Id': await getDeviceFingerprint() }
  } catch (error) {
    logger.warning('A request goes out without the name of this phone', error)
    return {}
  }
}
