import { create } from 'zustand'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

import { knownLanguage } from './languages'

interface Setting {
  readonly language: string
  /** Which votes are listed: "all", "kpop", "musical" or "pic-chart". */
  readonly area: string
  /** Whether new posts are written anonymously. */
  readonly postAnonymousMode: boolean
  /** Whether the person wants pushes on this phone. */
  readonly pushNotifications: boolean
}

/** What the person chose. Shows the defaults until `loadSettings` has read what is stored. */
export const appSettingProvider = create<Setting>(() => ({
  language: 'ko',
  area: 'all',
  postAnonymousMode: false,
  pushNotifications: true,
}))

const chosen = new Set<keyof Setting>()

function choose<Key extends keyof Setting>(key: Key, value: Setting[Key]): void {
  chosen.add(key)
  appSettingProvider.setState({ [key]: value })
  void globalStorage.saveData(key, String(value))
}

export const setLanguage = (language: string) => choose('language', language)
export const setArea = (area: string) => choose('area', area)
export const setPostAnonymousMode = (on: boolean) => choose('postAnonymousMode', on)
export const setPushNotifications = (on: boolean) => choose('pushNotifications', on)

/** Reads what is stored; what the person has chosen meanwhile stays. */
export async function loadSettings(): Promise<void> {
  const [stored, area, anonymous, pushes] = await Promise.all([
    globalStorage.loadData('language'),
    globalStorage.loadData('area'),
    globalStorage.loadData('postAnonymousMode'),
    globalStorage.loadData('pushNotifications'),
  ])
  const language = knownLanguage(stored ?? 'ko')
  const loaded: Setting = {
    language,
    area: area || 'all',
    postAnonymousMode: anonymous === 'true',
    pushNotifications: pushes !== 'false',
  }
  const untouched = Object.entries(loaded).filter(([key]) => !chosen.has(key as keyof Setting))
  appSettingProvider.setState(Object.fromEntries(untouched))
  if (stored !== null && stored !== language && !chosen.has('language')) {
    logger.info(`The stored language "${stored}" is not spoken here and becomes "${language}"`)
    await globalStorage.saveData('language', language)
  }
}
