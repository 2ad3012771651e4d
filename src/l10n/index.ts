export { formatCount, formatDecimal, formatTimeAgo } from './format'
export {
  artistName,
  getLocaleTextFromJson,
  getLocalizedText,
  getLocalizedTextOrDefault,
  languageOf,
  normalizeLanguageKey,
} from './language-maps'
export { findMatchingArtistName, findMatchingLocalizedName } from './matching-name'
export { currentLocale, setLanguage, texts, useLocale, useTexts } from './texts'
export { timezoneAbbreviation } from './time-zone'
export { useTimeAgo } from './use-time-ago'
export type { TextKey, Texts } from './translation'
