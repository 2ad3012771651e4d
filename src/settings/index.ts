export {
  appSettingProvider,
  loadSettings,
  setArea,
  setLanguage,
  setPostAnonymousMode,
  setPushNotifications,
} from './app-setting'
export { languageCodes, languageDisplayName, languages, type LanguageCode } from './languages'
export * from './update-check'
