import type { Session } from '@supabase/auth-js'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'
import { platform } from '#/platform/runtime'
import { onChangeInAnotherTab, secureStorage } from '#/platform/secure-storage'

import { isSession } from './auth-api'

const entry = 'session'

export const onSessionChangeInOtherTab = (listener: () => void): void => onChangeInAnotherTab(entry, listener)

/** The iOS keychain survives an uninstall. At the first start after an installation its session is deleted. */
async function deleteSessionOfLastInstallation(): Promise<void> {
  if (platform() !== 'ios' || (await globalStorage.loadData('installed')) !== null) return
  await secureStorage.delete(entry)
  await globalStorage.saveData('installed', 'true')
}

/** Never rejects. An unreadable session counts as none and stays stored, because a later start may read it. */
export async function readSession(): Promise<Session | null> {
  try {
    await deleteSessionOfLastInstallation()
    const text = await secureStorage.get(entry)
    if (!text) return null
    const stored: unknown = JSON.parse(text)
    if (!isSession(stored)) throw new TypeError('The stored value is not a session')
    return stored
  } catch (error) {
    logger.error('Reading the stored session failed', error)
    return null
  }
}

/** Never rejects. If storing fails, the user is only signed out at the next start. */
export async function storeSession(session: Session): Promise<void> {
  try {
    await secureStorage.set(entry, JSON.stringify(session))
  } catch (error) {
    logger.warning('Storing the session failed', error)
  }
}

export async function deleteSession(): Promise<void> {
  try {
    await secureStorage.delete(entry)
  } catch (error) {
    logger.error('Deleting the stored session failed', error)
    throw error
  }
}
