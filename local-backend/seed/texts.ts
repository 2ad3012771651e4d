/** A text in all languages of the backend. The application looks up Chinese under several codes. */
export interface Texts {
  readonly ko: string
  readonly en: string
  readonly ja: string
  readonly zh: string
  readonly zh_CN: string
  readonly 'zh-TW': string
}

/** Omit the last text, traditional Chinese, if it equals the simplified. */
export const texts = (ko: string, en: string, ja: string, zh: string, taiwan = zh): Texts => ({
  ko,
  en,
  ja,
  zh,
  zh_CN: zh,
  'zh-TW': taiwan,
})

const languages = ['ko', 'en', 'ja', 'zh', 'zh_CN', 'zh-TW'] as const

/** Creates an object with one value for each language. */
export const inEachLanguage = <T>(make: (language: keyof Texts) => T): Record<string, T> =>
  Object.fromEntries(languages.map((language) => [language, make(language)]))
