interface Language {
  /** In the language itself. */
  readonly name: string
  /** Whether 1,234.5 is written 1.234,5. */
  readonly hasDecimalComma: boolean
  /** Whether its texts need the accented letters in `ui/fonts`. */
  readonly hasAccents: boolean
  /** Whether texts with example months contain the name of a month instead of its number. */
  readonly namesMonths: boolean
}

/**
 * The languages of the app, in the order of the language sheet. For a new one the type checker reports every place to
 * change, except `ui/theme.css` (scripts that need taller lines), `public/old-web-view.html`, and `CFBundleLocalizations`
 * in the `Info.plist` of the iOS project.
 */
export const languages = {
  ko: { name: '한국어', hasDecimalComma: false, hasAccents: false, namesMonths: false },
  en: { name: 'English', hasDecimalComma: false, hasAccents: false, namesMonths: true },
  es: { name: 'Español', hasDecimalComma: true, hasAccents: true, namesMonths: false },
  ja: { name: '日本語', hasDecimalComma: false, hasAccents: false, namesMonths: false },
  zh_CN: { name: '简体中文', hasDecimalComma: false, hasAccents: false, namesMonths: false },
  zh_TW: { name: '繁體中文', hasDecimalComma: false, hasAccents: false, namesMonths: false },
  id: { name: 'Bahasa Indonesia', hasDecimalComma: true, hasAccents: false, namesMonths: false },
  bn_BD: { name: 'বাংলা', hasDecimalComma: false, hasAccents: false, namesMonths: false },
  fil: { name: 'Filipino', hasDecimalComma: false, hasAccents: false, namesMonths: true },
  th: { name: 'ไทย', hasDecimalComma: false, hasAccents: false, namesMonths: false },
  vi: { name: 'Tiếng Việt', hasDecimalComma: true, hasAccents: true, namesMonths: false },
  my: { name: 'မြန်မာ', hasDecimalComma: false, hasAccents: false, namesMonths: false },
} satisfies Readonly<Record<string, Language>>
export type LanguageCode = keyof typeof languages

export const languageCodes = Object.keys(languages) as readonly LanguageCode[]

/** Older versions stored two languages without their region. */
const renamed: Readonly<Record<string, string>> = { zh: 'zh_CN', bn: 'bn_BD' }

function findLanguage(code: string): LanguageCode | undefined {
  const current = renamed[code] ?? code
  return Object.hasOwn(languages, current) ? (current as LanguageCode) : undefined
}

/** Returns the current code of a stored language, or Korean if the app does not support it. */
export const supportedLanguage = (code: string): LanguageCode => findLanguage(code) ?? 'ko'

export function languageDisplayName(code: string): string {
  const language = findLanguage(code)
  return language ? languages[language].name : code
}
