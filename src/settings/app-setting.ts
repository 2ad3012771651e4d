import { create } from 'zustand'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

import { supportedLanguage } from './languages'

interface Setting {
  readonly language: string
  /** Which votes are listed: "all", "kpop", "musical" or "pic-chart". */
  readonly area: string
  /** Whether new posts are written anonymously. */
  readonly postAnonymousMode: boolean
  /** Whether the user wants push notifications on this phone. */
  readonly pushNotifications: boolean
}

/** The user's settings. They have their defaults until `loadSettings` has loaded the stored ones. */
export const appSettingProvider = create<Setting>(() => ({
  language: 'ko',
  area: 'all',
  postAnonymousMode: false,
  pushNotifications: true,
}))

/** The settings that the user has changed since the app started. */
const changed = new Set<keyof Setting>()

function changeSetting<Key extends keyof Setting>(key: Key, value: Setting[Key]): void {
  changed.add(key)
  appSettingProvider.setState({ [key]: value })
  void globalStorage.saveData(key, String(value))
}

export const setLanguage = (language: string) => changeSetting('language', language)
export const setArea = (area: string) => changeSetting('area', area)
export const setPostAnonymousMode = (on: boolean) => changeSetting('postAnonymousMode', on)
export const setPushNotifications = (on: boolean) => changeSetting('pushNotifications', on)

/** Loads the stored settings. Keeps those that the user has changed before loading has finished. */
export async function loadSettings(): Promise<void> {
  const [stored, area, anonymous, pushes] = await Promise.all([
    globalStorage.loadData('language'),
    globalStorage.loadData('area'),
    globalStorage.loadData('postAnonymousMode'),
    globalStorage.loadData('pushNotifications'),
  ])
  const language = supportedLanguage(stored ?? 'ko')
  const loaded: Setting = {
    language,
    area: area || 'all',
    postAnonymousMode: anonymous === 'true',
    pushNotifications: pushes !== 'false',
  }
  const unchanged = Object.entries(loaded).filter(([key]) => !changed.has(key as keyof Setting))
  appSettingProvider.setState(Object.fromEntries(unchanged))
  if (stored !== null && stored !== language && !changed.has('language')) {
    logger.info(`The stored language "${stored}" is outdated or not supported, using "${language}"`)
    await globalStorage.saveData('language', language)
  }
}
