/*
 * Loads the settings module afresh for each case, over a `localStorage` backed by the plain object
 * `stored`. The tests fill that object first, then compare the state and what was written back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

let stored: Record<string, string>

beforeEach(() => {
  stored = {}
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored[key] ?? null,
    setItem: (key: string, value: string) => {
      stored[key] = value
    },
  })
  // The store and the set of changed settings live in the module, so without this one test would
  // leak into the next.
  vi.resetModules()
})
afterEach(() => {
  vi.unstubAllGlobals()
})

// An outdated or unsupported language is also corrected in the storage, while an empty area only
// falls back to "all" in the state.
test.each([
  [{}, 'ko', {}],
  [{ language: 'zh', area: '' }, 'zh_CN', { language: 'zh_CN', area: '' }],
  [{ language: 'fr' }, 'ko', { language: 'ko' }],
  [{ language: 'th' }, 'th', { language: 'th' }],
])('the stored settings %o give the language %s', async (before, language, after) => {
  stored = { ...before }
  const { appSettingProvider, loadSettings } = await import('./app-setting')
  await loadSettings()
  expect(appSettingProvider.getState()).toMatchObject({ language, area: 'all', postAnonymousMode: false })
  expect(stored).toEqual(after)
})

test('a setting that the user changes while the stored ones load is kept', async () => {
  stored = { language: 'en', area: 'musical', postAnonymousMode: 'true', pushNotifications: 'false' }
  const { appSettingProvider, loadSettings, setArea } = await import('./app-setting')
  const loading = loadSettings()
  // Runs while the loads are pending, so the stored "musical" must be discarded.
  setArea('all')
  await loading
  expect(appSettingProvider.getState()).toEqual({
    language: 'en',
    area: 'all',
    postAnonymousMode: true,
    pushNotifications: false,
  })
})
