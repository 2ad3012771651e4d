import { currentLocale, texts } from './texts'

/** A text of the backend, or the address of a picture, by language. */
type LanguageMap = Readonly<Record<string, unknown>> | null | undefined

/** The language of a locale, without its country. */
export const languageOf = (code: string) => code.replace(/[_-].*/, '').toLowerCase()

/** The key under which the backend keeps a language: "zh_TW" is "zh-TW", any other locale its language alone. */
export const normalizeLanguageKey = (code: string) => (/^zh[_-]tw/i.test(code) ? 'zh-TW' : languageOf(code))

const pick = (map: LanguageMap, key: string) => {
  // The names of boards are kept in Chinese under "zh_CN".
  const text = map?.[key] || (key === 'zh' && map?.zh_CN) || map?.en
  return typeof text === 'string' ? text : ''
}

/** The text in the person's language, else in English, else none. Both kinds of Chinese read "zh". */
export const getLocaleTextFromJson = (map: LanguageMap, locale = currentLocale()) => pick(map, languageOf(locale))

/** As `getLocaleTextFromJson`, for maps that keep traditional Chinese under a key of its own. */
export const getLocalizedText = (map: LanguageMap, locale = currentLocale()) => pick(map, normalizeLanguageKey(locale))

const otherLanguages = ['ko', 'en', 'ja', 'id', 'th', 'vi', 'fil', 'zh', 'zh-TW']

/** For names that must not be empty: any language will do, and at last "Unknown artist". */
export const getLocalizedTextOrDefault = (map: LanguageMap, locale = currentLocale()) =>
  [locale, ...otherLanguages].map((code) => getLocalizedText(map, code).trim()).find(Boolean) ?? texts().unknownArtist

/** What an artist is called in a list; nobody is left without a name. */
export const artistName = (name: LanguageMap, locale = currentLocale()) =>
  getLocaleTextFromJson(name, locale).trim() || getLocalizedTextOrDefault(name, locale)
