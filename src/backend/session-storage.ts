import type { Session } from '@supabase/auth-js'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'
import { platform } from '#/platform/runtime'
import { onChangeInAnotherTab, secureStorage } from '#/platform/secure-storage'

import { isSession } from './auth-api'

const entry = 'session'

export const onSessionChangeInOtherTab = (listener: () => void): void => onChangeInAnotherTab(entry, listener)

/** An iPhone's key store outlives the application: at the first start it holds whoever had deleted that. */
async function forgetLastInstallation(): Promise<void> {
  if (platform() !== 'ios' || (await globalStorage.loadData('installed')) !== null) return
  await secureStorage.delete(entry)
  await globalStorage.saveData('installed', 'true')
}

/** The session that the phone keeps. What cannot be read counts as none and is left where it is. */
export async function readSession(): Promise<Session | null> {
  try {
    await forgetLastInstallation()
    const text = await secureStorage.get(entry)
    if (!text) return null
    const stored: unknown = JSON.parse(text)
    if (!isSession(stored)) throw new TypeError('It is not a session')
    return stored
  } catch (error) {
    logger.error('The stored session could not be read', error)
    return null
  }
}

/** A phone that refuses to keep it signs nobody out before the next start. */
export async function storeSession(session: Session): Promise<void> {
  try {
    await secureStorage.set(entry, JSON.stringify(session))
  } catch (error) {
    logger.warning('The session could not be stored', error)
  }
}

export async function deleteSession(): Promise<void> {
  try {
    await secureStorage.delete(entry)
  } catch (error) {
    logger.error('The stored session could not be deleted', error)
    throw error
  }
}
