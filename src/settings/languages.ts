/** The languages that a person can choose, under their own names. */
export const languageMap: Readonly<Record<string, string>> = {
  ko: '한국어',
  en: 'English',
  es: 'Español',
  ja: '日本語',
  zh_CN: '简体中文',
  zh_TW: '繁體中文',
  id: 'Bahasa Indonesia',
  bn_BD: 'বাংলা',
  fil: 'Filipino',
  th: 'ไทย',
  vi: 'Tiếng Việt',
  my: 'မြန်မာ',
}

/** Two languages were once stored without their country. */
const renamed: Readonly<Record<string, string>> = { zh: 'zh_CN', bn: 'bn_BD' }

/** The code under which a stored language is known today; Korean for one that the application does not speak. */
export const knownLanguage = (code: string): string => {
  const known = renamed[code] ?? code
  return Object.hasOwn(languageMap, known) ? known : 'ko'
}

export const languageDisplayName = (code: string): string => languageMap[renamed[code] ?? code] ?? code
