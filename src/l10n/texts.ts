import { create } from 'zustand'

import { asTexts, type Texts, type Translation } from './translation'

const english = () => import('./en').then((file) => file.en)
const bengali = () => import('./bn').then((file) => file.bn)
const chinese = () => import('./zh').then((file) => file.zh)

/** What a locale's texts are made of; a later file replaces the texts of the earlier ones. */
const files: Readonly<Record<string, () => Promise<Translation>[]>> = {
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
  /** One of the locales above. */
  readonly locale: string
  readonly texts: Texts | undefined
}

const localisationProvider = create<Localisation>(() => ({ locale: 'ko', texts: undefined }))

const loaded = ({ texts }: Localisation) => {
  if (!texts) throw new Error('Texts are read before setLanguage() has loaded a language')
  return texts
}

/** The texts in the present language; the component is drawn again when it changes. */
export const useTexts = () => localisationProvider(loaded)

/** The texts in the present language, outside React. */
export const texts = () => loaded(localisationProvider.getState())

export const useLocale = () => localisationProvider((state) => state.locale)

/** The locale of the interface, as "ko" or "zh_TW". */
export const currentLocale = () => localisationProvider.getState().locale

/** Finds the locale whose texts serve a code in any usual form: "zh-TW", "ko_KR", the outdated "in" for "id". */
const supportedLocale = (code: string) => {
  const { language, region } = new Intl.Locale(code.replaceAll('_', '-'))
  const found = [`${language}_${region}`, language].find((locale) => Object.hasOwn(files, locale))
  if (!found) throw new Error(`There are no texts for the locale "${code}"`)
  return found
}

/** Fetches a language without showing it. */
export const loadLanguage = async (code: string): Promise<Texts> => {
  const parts = await Promise.all(files[supportedLocale(code)]!())
  return asTexts(Object.assign({}, ...parts))
}

let wanted = ''

/** Shows the interface in a language as soon as it is loaded. Of several calls the last one holds: the others answer false. */
export const setLanguage = async (code: string): Promise<boolean> => {
  const locale = supportedLocale(code)
  wanted = locale
  const loadedTexts = await loadLanguage(locale)
  if (wanted !== locale) return false
  localisationProvider.setState({ locale, texts: loadedTexts })
  return true
}
