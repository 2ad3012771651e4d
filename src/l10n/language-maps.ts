import { languageCodes } from '#/settings/languages'

import { currentLocale, texts } from './texts'

/** A text or image URL of the backend, by language code. */
type LanguageMap = Readonly<Record<string, unknown>> | null | undefined

/** Removes the region: "bn_BD" becomes "bn". */
export const languageOf = (code: string) => code.replace(/[_-].*/, '').toLowerCase()

/** Returns the key of a locale in the backend's language maps: "zh-TW" for "zh_TW", for all others without a region. */
export const normalizeLanguageKey = (code: string) => (/^zh[_-]tw/i.test(code) ? 'zh-TW' : languageOf(code))

const pick = (map: LanguageMap, key: string) => {
  // The backend stores the Chinese names of boards under "zh_CN".
  const text = map?.[key] || (key === 'zh' && map?.zh_CN) || map?.en
  return typeof text === 'string' ? text : ''
}

/** Returns the text in the current language, else in English, else "". Uses "zh" for traditional Chinese too. */
export const getLocaleTextFromJson = (map: LanguageMap, locale = currentLocale()) => pick(map, languageOf(locale))

/** Like `getLocaleTextFromJson`, for maps that have traditional Chinese under "zh-TW". */
export const getLocalizedText = (map: LanguageMap, locale = currentLocale()) => pick(map, normalizeLanguageKey(locale))

/** For names that must not be empty: falls back to any other language, then to "Unknown artist". */
export const getLocalizedTextOrDefault = (map: LanguageMap, locale = currentLocale()) =>
  [locale, ...languageCodes].map((code) => getLocalizedText(map, code).trim()).find(Boolean) ?? texts().unknownArtist

/** Returns the name of an artist as lists show it. Never empty. */
export const artistName = (name: LanguageMap, locale = currentLocale()) =>
  getLocaleTextFromJson(name, locale).trim() || getLocalizedTextOrDefault(name, locale)
