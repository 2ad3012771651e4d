import type { Session } from '@supabase/auth-js'

import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'
import { secureStorage } from '#/platform/secure-storage'

/** The sign-in client's name for the session; what belongs to a sign-in under way stands beside it. */
export const storageKey = 'supabase.auth.token'

const entry = 'session'

/** A session that the phone refused to keep: until the restart it stands here, because the stored one is used up. */
let unsaved: string | null = null

/** The session that the phone keeps. What cannot be read counts as none and is left where it is. */
export async function readSession(): Promise<Session | null> {
  try {
    const text = unsaved ?? (await secureStorage.get(entry))
    if (!text) return null
    const stored: unknown = JSON.parse(text)
    const isWhole = isJsonObject(stored) && stored.refresh_token && stored.expires_at && isJsonObject(stored.user)
    if (!isWhole) throw new TypeError('It is not a session')
    return stored as unknown as Session
  } catch (error) {
    logger.error('The stored session could not be read', error)
    return null
  }
}

export async function deleteSession(): Promise<void> {
  unsaved = null
  try {
    await secureStorage.delete(entry)
  } catch (error) {
    logger.error('The stored session could not be deleted', error)
    throw error
  }
}

/**
 * Where the sign-in client, and nobody else, writes: the session among the phone's secrets, the mark of a sign-in under
 * way among the preferences. A session that arrives for someone who `isPresent` no longer knows is dropped.
 */
export const sessionStorage = (isPresent: (userId: string) => boolean) => ({
  async getItem(key: string): Promise<string | null> {
    if (key !== storageKey) return globalStorage.loadData(key)
    const session = await readSession()
    return session && JSON.stringify(session)
  },
  async setItem(key: string, value: string): Promise<void> {
    if (key !== storageKey) return globalStorage.saveData(key, value)
    if (!isPresent((JSON.parse(value) as Session).user.id)) return
    try {
      await secureStorage.set(entry, value)
      unsaved = null
    } catch (error) {
      unsaved = value
      logger.warning('The session could not be stored', error)
    }
  },
  removeItem: (key: string): Promise<void> => (key === storageKey ? deleteSession() : globalStorage.removeData(key)),
})
