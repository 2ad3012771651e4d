import { create } from 'zustand'

import type { LanguageCode } from '#/settings/languages'

import { asTexts, type Texts, type Translation } from './translation'

const english = () => import('./en').then((file) => file.en)
const bengali = () => import('./bn').then((file) => file.bn)
const chinese = () => import('./zh').then((file) => file.zh)

type Locale = LanguageCode | 'bn' | 'zh'

/** The files with the texts of a locale. A later file replaces texts of the earlier ones. */
const files: Readonly<Record<Locale, () => Promise<Translation>[]>> = {
  bn: () => [english(), bengali()],
  bn_BD: () => [english(), bengali(), import('./bn_BD').then((file) => file.bnBD)],
  en: () => [english()],
  es: () => [english(), import('./es').then((file) => file.es)],
  fil: () => [english(), import('./fil').then((file) => file.fil)],
  id: () => [english(), import('./id').then((file) => file.id)],
  ja: () => [english(), import('./ja').then((file) => file.ja)],
  ko: () => [import('./ko').then((file) => file.ko)],
  my: () => [english(), import('./my').then((file) => file.my)],
  th: () => [english(), import('./th').then((file) => file.th)],
  vi: () => [english(), import('./vi').then((file) => file.vi)],
  zh: () => [english(), chinese()],
  zh_CN: () => [english(), chinese()],
  zh_TW: () => [english(), chinese(), import('./zh_TW').then((file) => file.zhTW)],
}

interface Localisation {
  /** A key of `files`. */
  readonly locale: string
  readonly texts: Texts | undefined
}

const localisationProvider = create<Localisation>(() => ({ locale: 'ko', texts: undefined }))

const loaded = ({ texts }: Localisation) => {
  if (!texts) throw new Error('Texts are used before setLanguage() has loaded a language')
  return texts
}

/** Returns the texts in the current language. Re-renders the component when the language changes. */
export const useTexts = () => localisationProvider(loaded)

/** Returns the texts in the current language. For code outside of React components. */
export const texts = () => loaded(localisationProvider.getState())

export const useLocale = () => localisationProvider((state) => state.locale)

/** Returns the locale of the interface, such as "ko" or "zh_TW". */
export const currentLocale = () => localisationProvider.getState().locale

/** Returns the locale for a code in any common form: "zh-TW", "ko_KR" or the outdated "in" for "id". */
const supportedLocale = (code: string): Locale => {
  const { language, region } = new Intl.Locale(code.replaceAll('_', '-'))
  const found = [`${language}_${region}`, language].find((locale): locale is Locale => Object.hasOwn(files, locale))
  if (!found) throw new Error(`There are no texts for the locale "${code}"`)
  return found
}

/** Loads a language without showing it. */
export const loadLanguage = async (code: string): Promise<Texts> => {
  const parts = await Promise.all(files[supportedLocale(code)]())
  return asTexts(Object.assign({}, ...parts))
}

let requested = ''

/** Loads a language and shows the interface in it. Of concurrent calls the last one wins, and the others resolve to false. */
export const setLanguage = async (code: string): Promise<boolean> => {
  const locale = supportedLocale(code)
  requested = locale
  const loadedTexts = await loadLanguage(locale)
  if (requested !== locale) return false
  localisationProvider.setState({ locale, texts: loadedTexts })
  return true
}
