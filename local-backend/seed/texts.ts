/** A text in every language that the backend's texts come in. Chinese is looked up under several names. */
export interface Texts {
  readonly ko: string
  readonly en: string
  readonly ja: string
  readonly zh: string
  readonly zh_CN: string
  readonly 'zh-TW': string
}

/** The last one, traditional Chinese, may be left out where it is written like the simplified. */
export const texts = (ko: string, en: string, ja: string, zh: string, taiwan = zh): Texts => ({
  ko,
  en,
  ja,
  zh,
  zh_CN: zh,
  'zh-TW': taiwan,
})

const languages = ['ko', 'en', 'ja', 'zh', 'zh_CN', 'zh-TW'] as const

/** The same structure for each language, made of that language's texts. */
export const inEachLanguage = <T>(make: (language: keyof Texts) => T): Record<string, T> =>
  Object.fromEntries(languages.map((language) => [language, make(language)]))
